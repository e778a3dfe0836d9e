local offers = {}

-- Amounts and names hold commas of their own, so the fields are found by their look, not by their place.
local function parse(text)
    local offer = {}
    offer.id, offer.gold, offer.dollar = text:match("^(%d+),%d+,(%d+,%d%d%d),([%d.]*),")
    if not offer.id then
        offer.id, offer.gold, offer.dollar = text:match("^(%d+),%d+,(%d+),([%d.]*),")
    end
    offer.product, offer.ends, offer.picture = text:match(",([^,]*),%d+,(%d+),%d+,[01],%d+,%d+,[01],(%a[^,]*),")
    return offer
end

local function countDown(node, label, offer)
    local function tick()
        label:setString(LuaController:getSECLang(math.max(0, offer.ends - LuaController:getWorldTime())))
    end
    tick()
    node:schedule(tick, 0.25)
end

function offers.panel(folder, offer)
    Node:loadSheet(folder .. "/resources/" .. offer.picture .. "adv.plist")
    local view = {
        onBuy = function() LuaController:callPayment(offer.id) end,
        onMore = function() LuaController:showDetailPopup(offer.id) end,
    }
    local node = Node:loadLayout("GoldExchangeAdv" .. offer.picture .. "LuaCell", view)
    view.gold:setString(offer.gold)
    view.buy:setTitle(offer.dollar == "" and LuaController:getLang("220138") or LuaController:getDollarString(offer.dollar, offer.product))
    countDown(node, view.time, offer)
    return node
end

-- Gives the middle and the size of the buy button.
function offers.page(folder, text)
    LuaController:getAdvCellContainer():addChild(offers.panel(folder, parse(text)))
    return 360, 47, 200, 60
end

function offers.icon(folder, text)
    local offer = parse(text)
    Node:loadSheet(folder .. "/resources/" .. offer.picture .. "icon.plist")
    offers.advertised = offer
    local view = { onFeast = function() LuaController:getInstance():showActRwdViewByActId("57900") end }
    local node = Node:loadLayout("GoldExchange" .. offer.picture .. "LuaIcon", view)
    countDown(node, view.time, offer)
    LuaController:getIconContainer():addChild(node)
end

return offers
