local events = {}

function events.banner(folder, event)
    Node:loadSheet(folder .. "/resources/activity_" .. event.id .. ".plist")
    local view = {}
    local node = Node:loadLayout("Activity" .. event.id .. "AdLuaCell", view)
    view.name:setString(event.name)
    view.description:setString(event.desc)
    local function tick()
        view.time:setString(LuaController:getSECLang(math.max(0, event.endTime - LuaController:getWorldTime())))
    end
    tick()
    node:schedule(tick, 1)
    return node
end

function events.page(folder, event)
    local view = {}
    local node = Node:loadLayout("ActivityLuaView", view)
    view.banner:addChild(events.banner(folder, event))
    view.story:setString(event.desc_info)
    return node
end

return events
