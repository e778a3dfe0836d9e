local offers = require "offers"

local events = {}
local pageHeight = 852

function events.banner(folder, event)
    Node:loadSheet(folder .. "/resources/activity_" .. event.id .. ".plist")
    local view = {}
    local node = Node:loadLayout("Activity" .. event.id .. "AdLuaCell", view)
    view.name:setString(event.name)
    view.description:setString(LuaController:getLang("260217"))
    local function tick()
        view.time:setString(LuaController:getSECLang(math.max(0, event.endTime - LuaController:getWorldTime())))
    end
    tick()
    node:schedule(tick, 0.25)
    return node
end

function events.page(folder, event)
    local view = { onClose = function() LuaController:removeLastPopup() end }
    local node = Node:loadLayout("ActivityLuaView", view)
    view.banner:addChild(events.banner(folder, event))
    view.story:setString(LuaController:getLang("260218"))
    if offers.advertised then view.offer:addChild(offers.panel(folder, offers.advertised)) end
    return node
end

-- Its view is as large as the window.
function events.rewards(folder, event)
    local node = events.page(folder, event)
    node:setPosition(0, (Node:getWinHeight() - pageHeight) / 2)
    return node
end

return events
