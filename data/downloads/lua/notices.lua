local notices = {}
local inScene, inPopup = 99999, 99998

local function add(line, tag, fromTop)
    local view = { onClose = function() LuaController:closeChatNotice() end }
    local node = Node:loadLayout("ChatNoticeLua", view)
    view.text:setString(LuaController:getUTF8SubString(line.msg, 0, 79))
    node:setTag(tag)
    node:setPosition(0, Node:getWinHeight() - fromTop)
    LuaController:getChatNoticeContainer():addChild(node)
end

-- Gives the seconds that the notice stays.
function notices.show(line, folder, seconds)
    add(line, inScene, 300)
    add(line, inPopup, 160)
    return seconds
end

return notices
