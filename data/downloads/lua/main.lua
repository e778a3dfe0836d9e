-- The functions that the game calls.
local events = require "events"
local offers = require "offers"
local notices = require "notices"

createActivityAdCell = events.banner
createActivityView = events.page
createActivityRwdView = events.rewards
createGoldExchangeAdvCell1 = offers.page
createGoldExchangeIcon = offers.icon
addChatNotice = notices.show
