using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Game.Brenx.Reverse;
using ZyrMobile.Stage.Game.Macro;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Game.SystemMenu;

namespace ZyrMobile.Stage.Game;

/// <summary>Knows which features the world has, and their order: they attach and tick in it, and leave in the reverse.</summary>
public static class WorldFeatures
{
    // What a feature asks of another one goes through a lookup, since that one may come later.
    static readonly Func<Made, IWorldFeature>[] Factories =
    [
        // 1 ZyrBrenxSwitchesFeature: the server's switches, and the rules that follow them at once
        static _ => new ZyrBrenxSwitchesFeature(),
        // 2 ZyrCombatFeature: presents combat: skill casts, hits, damage numbers, deaths, rebirth, hit effects and sounds
        static _ => new ZyrCombatFeature(),
        // 3 ZyrResurrectFeature: resurrection questions and beast-form boxes
        made => new ZyrResurrectFeature(() => made.Find<ZyrSystemLinesFeature>()?.StopReviveCountdown()),
        // 4 ZyrQuestionBoxesFeature: closes every open question box when the player's state changes
        static _ => new ZyrQuestionBoxesFeature(),
        // 5 ZyrGroundLeanFeature: ground leaning of spawned entities whose object type leans
        static _ => new ZyrGroundLeanFeature(),
        // 6 ZyrPetBuffsFeature: buffs of the player's own pets
        made => new ZyrPetBuffsFeature(made.Find<ZyrCosFeature>),
        // 7 ZyrEmotionFeature: emotion motions of characters
        static _ => new ZyrEmotionFeature(),
        // 8 ZyrBerserkFeature: berserk looks of all characters
        static _ => new ZyrBerserkFeature(),
        // 9 ZyrCharacterSightFeature: decides each tick which entities are drawn
        made => new ZyrCharacterSightFeature(made.Find<ZyrGameSettingsFeature>),
        // 10 ZyrGmConsoleFeature: the game-master console
        made => new ZyrGmConsoleFeature(made.Find<ZyrGachaFeature>),
        // 11 ZyrCosFeature: pets and vehicles: roster, commands, rides, pick-pets, timed jobs, windows
        made => new ZyrCosFeature { SkillTimes = made.Find<ZyrPetBuffsFeature>() },
        // 12 ZyrMonsterRideFeature: gives the monsters that ride their mounts
        static _ => new ZyrMonsterRideFeature(),
        // 13 ZyrPagesFeature: the character, skill and action pages
        static _ => new ZyrPagesFeature(),
        // 14 ZyrFortressCountdownFeature: fortress-war countdown and battle grade
        static _ => new ZyrFortressCountdownFeature(),
        // 15 ZyrRegionBannerFeature: the region name banner
        made => new ZyrRegionBannerFeature(() => made.Find<ZyrPagesFeature>()?.FortressHere ?? 0),
        // 16 ZyrEventWordFeature: event-word letters collected in the bag
        static _ => new ZyrEventWordFeature(),
        // 17 ZyrEquipStateFeature: equipment-state icons on the HUD
        static _ => new ZyrEquipStateFeature(),
        // 18 ZyrQuestSceneFeature: scripted quest scenes
        made => new ZyrQuestSceneFeature(made.Find<ZyrCosFeature>),
        // 19 ZyrFortressTargetsFeature: fortress-war structures and guards
        static _ => new ZyrFortressTargetsFeature(),
        // 20 ZyrTransformFeature: model changes, boss forms, battle outfits, hour-bound looks
        static _ => new ZyrTransformFeature(),
        // 21 ZyrQuestFeature: quests: quest book, quest data, tracked quests, quest talk and windows
        made => new ZyrQuestFeature { ShowOnMap = (quest, code) => made.Find<ZyrWorldMapFeature>()?.ShowQuest(quest, code) },
        // 22 ZyrInstanceEntryFeature: confirmation before a quest instance teleport
        static _ => new ZyrInstanceEntryFeature(),
        // 23 ZyrQuestAlarmFeature: quest icons when a level-up makes quests available
        made => new ZyrQuestAlarmFeature(made.Find<ZyrQuestFeature>),
        // 24 ZyrAlarmIconsFeature: server event icons and alarms
        static _ => new ZyrAlarmIconsFeature(),
        // 25 ZyrPartyFeature: the party: model, matching, windows, invitations
        static _ => new ZyrPartyFeature(),
        // 26 ZyrQuickStateFeature: quick state boxes above entities
        made => new ZyrQuickStateFeature(made.Find<ZyrCosFeature>),
        // 27 ZyrWorldMapFeature: the world map window and its marks
        made => new ZyrWorldMapFeature { QuestNpcsOf = id => made.Find<ZyrQuestFeature>()?.Find(id)?.Npcs },
        // 28 ZyrCommunityFeature: friends, letters, block lists and academy
        made => new ZyrCommunityFeature(() => made.Find<ZyrGameSettingsFeature>() is { BlockFriendRequests: true }),
        // beside it ZyrAcademyFeature: the academy, its board and its ranking
        static _ => new ZyrAcademyFeature(),
        // 29 ZyrTradeFeature: NPC shop services: buy-back, repair, pet sale, prices
        made => new ZyrTradeFeature(made.Find<ZyrCosFeature>),
        // 30 ZyrAvatarMagicFeature: magic options on avatar items
        static _ => new ZyrAvatarMagicFeature(),
        // 31 ZyrSpecialtyFeature: trade goods carried by transport pets
        made => new ZyrSpecialtyFeature(made.Find<ZyrCosFeature>),
        // 32 ZyrSoundFeature: packet-driven sounds
        static _ => new ZyrSoundFeature(),
        // 33 ZyrFootprintsFeature: footprints of actors
        static _ => new ZyrFootprintsFeature(),
        // 34 ZyrAmbientEffectsFeature: ambient effects on spawned objects
        static _ => new ZyrAmbientEffectsFeature(),
        // 35 ZyrSkillObjectFeature: skill objects on the ground
        static _ => new ZyrSkillObjectFeature(),
        // 36 ZyrSystemLinesFeature: system lines of several packet kinds
        made => new ZyrSystemLinesFeature(zone => made.Find<ZyrWorldMapFeature>()?.StructureOn(zone) ?? 0),
        // 37 ZyrAlchemyFeature: alchemy: window and reinforce, stone and socket flows
        made => new ZyrAlchemyFeature(made.Find<ZyrGameSettingsFeature>),
        // 38 ZyrGachaFeature: the gacha machine opened at an NPC
        made => new ZyrGachaFeature(made.Find<ZyrAlchemyFeature>),
        // 39 ZyrConsignmentFeature: the consignment market
        made => new ZyrConsignmentFeature(() => made.Find<ZyrAlchemyFeature>() is { WindowOpen: true }),
        // 40 ZyrStallNetworkFeature: stall-network search and purchase
        static _ => new ZyrStallNetworkFeature(),
        // 41 ZyrOfflineStallFeature: the offline stall button and its confirmation
        static _ => new ZyrOfflineStallFeature(),
        // 42 ZyrAutoPotionFeature: auto potion
        made => new ZyrAutoPotionFeature(made.Find<ZyrPagesFeature>, made.Find<ZyrMacroFeature>),
        // 43 ZyrMacroFeature: the bot: auto skills, auto hunt, auto scroll, auto party
        made => new ZyrMacroFeature(made.Find<ZyrCosFeature>, static () => ZyrRegionViewFeature.Now.MacroBlocked),
        // 44 ZyrSleepFeature: the battery-saving sleep screen while the bot runs
        made => new ZyrSleepFeature(made.Find<ZyrMacroFeature>),
        // 45 ZyrGuildFeature: guild and union
        static _ => new ZyrGuildFeature(),
        // 46 ZyrDamageCounterFeature: unique damage counter
        static _ => new ZyrDamageCounterFeature(),
        // 47 ZyrUniqueHistoryFeature: unique-monster history
        made => new ZyrUniqueHistoryFeature(made.Find<ZyrWorldMapFeature>, made.Find<ZyrDamageCounterFeature>),
        // 48 ZyrPetFilterFeature: pickup pet filter
        made => new ZyrPetFilterFeature(made.Find<ZyrCosFeature>),
        // 49 ZyrWorldMapPingFeature: party and guild pings on the world map
        made => new ZyrWorldMapPingFeature(made.Find<ZyrWorldMapFeature>),
        // 50 ZyrGuildWarFeature: guild war
        static _ => new ZyrGuildWarFeature(),
        // 51 ZyrNpcTravelFeature: NPC travel options
        static _ => new ZyrNpcTravelFeature(),
        // 52 ZyrFortressFeature: fortress NPC services and windows
        made => new ZyrFortressFeature(made.Find<ZyrPagesFeature>, made.Find<ZyrWorldMapFeature>),
        // 53 ZyrOptionFeature: the option window and option-driven notices
        made => new ZyrOptionFeature { MyMarkByte = () => made.Find<ZyrPagesFeature>()?.MyMarkByte ?? 0 },
        // 54 ZyrSystemFeature: the system menu, logout and restart
        static _ => new ZyrSystemFeature(),
        // 55 ZyrGameGuideFeature: the game guide
        made => new ZyrGameGuideFeature(made.Find<ZyrQuestFeature>) { GoTo = quest => made.Find<ZyrQuestFeature>()?.GoToGiver(quest) == true },
        // 56 ZyrMessageTipFeature: message tips
        static _ => new ZyrMessageTipFeature(),
        // 57 ZyrNoticeFeature: notices
        made => new ZyrNoticeFeature(id => made.Find<ZyrSystemLinesFeature>()?.EventKnown(id) == true, made.Find<ZyrTextNotificationFeature>),
        // 58 ZyrTextNotificationFeature: centre text notifications
        static _ => new ZyrTextNotificationFeature(),
        // 59 ZyrEventMessageFeature: server event messages
        static _ => new ZyrEventMessageFeature(),
        // 60 ZyrJobFeature: the job league
        made => new ZyrJobFeature(made.Find<ZyrPagesFeature>),
        // 61 ZyrMallFeature: the item mall
        static _ => new ZyrMallFeature(),
        // 62 ZyrBagItemsFeature: special uses of bag items
        made => new ZyrBagItemsFeature(() => made.Find<ZyrFortressFeature>()?.ItemFacts ?? default, () => made.Find<ZyrCosFeature>()?.Riding == true)
        {
            PickMapPoint = (picked, closed) => made.Find<ZyrWorldMapFeature>()?.BeginPointPick(picked, closed) == true,
        },
        // 63 ZyrBoardItemsFeature: board items and their composite item window
        made => new ZyrBoardItemsFeature((bundle, linked) => made.Find<ZyrBagItemsFeature>()?.AskBundleReverseReturn(bundle, linked) == true,
            () => made.Find<ZyrCosFeature>()?.Selected is { Kind: CosKind.Transport }),
        // 64 ZyrDelayInfoFeature: the delay bar
        static _ => new ZyrDelayInfoFeature(),
        // 65 ZyrCollectionFeature: the collection book
        static _ => new ZyrCollectionFeature(),
        // 66 ZyrReputationFeature: the shrine reputation window
        static _ => new ZyrReputationFeature(),
        // 67 ZyrInspectFeature: inspecting another player
        static _ => new ZyrInspectFeature(),
        // 68 ZyrFixedSkyFeature: fixed sky and music while special entities are spawned
        static made => new ZyrFixedSkyFeature(() => made.Find<ZyrPagesFeature>()?.FortressWarMusic == true),
        // 69 ZyrWeatherEventFeature: weather events
        made => new ZyrWeatherEventFeature(id => made.Find<ZyrSystemLinesFeature>()?.EventKnown(id) == true),
        // 70 ZyrTimerWindowsFeature: countdown windows
        static _ => new ZyrTimerWindowsFeature(),
        // 71 ZyrArenaFeature: the battle arena
        made => new ZyrArenaFeature(made.Find<ZyrNpcTravelFeature>),
        // 72 ZyrDimensionReentryFeature: the dimension re-entry countdown
        static _ => new ZyrDimensionReentryFeature(),
        // 73 ZyrMonsterViewFeature: the monster view list
        static _ => new ZyrMonsterViewFeature(),
        // 74 ZyrEffectMarksFeature: effect marks
        made => new ZyrEffectMarksFeature(() => made.Find<ZyrMacroFeature>()?.HuntOn == true),
        // 75 ZyrItemPlusFeature: item plus notices
        static _ => new ZyrItemPlusFeature(),
        // 76 ZyrReEnterFeature: re-entry limits
        static _ => new ZyrReEnterFeature(),
        // 77 ZyrGameStatusFeature: ping and frame-rate display
        made => new ZyrGameStatusFeature(() => made.Find<ZyrGameSettingsFeature>()?.PageOn(ZyrGameSettingsFeature.FpsPing) != false),
        // 78 ZyrActionWndCommandFeature: action window commands
        static _ => new ZyrActionWndCommandFeature(static () => ZyrRegionViewFeature.Now.World),
        // 79 ZyrWebPageFeature: server web page links
        static _ => new ZyrWebPageFeature(),
        // 80 ZyrClimateFeature: the fixed sky option
        static _ => new ZyrClimateFeature(),
        // 81 ZyrClientOptionsFeature: client option switches
        static _ => new ZyrClientOptionsFeature(),
        // 82 ZyrBrenxNoticesFeature: the server's extra notices
        made => new ZyrBrenxNoticesFeature(made.Find<ZyrTextNotificationFeature>, made.Find<ZyrGameSettingsFeature>),
        // 83 ZyrPickupEffectFeature: pickup effects for rare items
        static _ => new ZyrPickupEffectFeature(),
        // 84 ZyrChatAdvancedFeature: advanced chat
        made => new ZyrChatAdvancedFeature(made.Find<ZyrTextNotificationFeature>),
        // 85 ZyrBrenxMenuFeature: the server's extra menu column
        static _ => new ZyrBrenxMenuFeature(),
        // 86 ZyrChestFeature: the item chest
        static _ => new ZyrChestFeature(),
        // 87 ZyrBrenxStallGuideFeature: stall guide pictures
        made => new ZyrBrenxStallGuideFeature(() => made.Find<ZyrStallNetworkFeature>()?.Open()),
        // 88 ZyrCalendarFeature: attendance calendar and event timers
        static _ => new ZyrCalendarFeature(),
        // 89 ZyrBrenxGuidesFeature: the server's extra guide icons and web links
        static _ => new ZyrBrenxGuidesFeature(),
        // 90 ZyrPatchNotesFeature: server patch notes
        static _ => new ZyrPatchNotesFeature(),
        // 91 ZyrRankingsFeature: rankings and battle logs
        static _ => new ZyrRankingsFeature { ShowTeamLog = ZyrArenaFeature.ShowTeamLog, SetTeamLog = ZyrArenaFeature.SetTeamLog },
        // 92 ZyrFortressCounterFeature: fortress-war kill and heart counters
        static _ => new ZyrFortressCounterFeature(),
        // 93 ZyrEventRegistersFeature: event registers
        made => new ZyrEventRegistersFeature(page => made.Find<ZyrBrenxGuidesFeature>()?.OpenWeb(page)),
        // 94 ZyrVuveTitlesFeature: custom titles
        static _ => new ZyrVuveTitlesFeature(),
        // 95 ZyrNameColorsFeature: custom name and guild colours
        static _ => new ZyrNameColorsFeature(),
        // 96 ZyrJobViewFeature: job icon and name display switches
        static _ => new ZyrJobViewFeature(),
        // 97 ZyrAchievementsFeature: achievements
        static _ => new ZyrAchievementsFeature(),
        // 98 ZyrAccountLockFeature: the account lock
        static _ => new ZyrAccountLockFeature(),
        // 99 ZyrReverseExtraFeature: return-scroll extras
        static _ => new ZyrReverseExtraFeature(),
        // 100 ZyrPartyMatchSpectateFeature: party match spectating
        static _ => new ZyrPartyMatchSpectateFeature(),
        // 101 ZyrGameSettingsFeature: the server's extra game settings and unique alerts
        made => new ZyrGameSettingsFeature(made.Find<ZyrUniqueHistoryFeature>, made.Find<ZyrMacroFeature>),
        // 102 ZyrRegionViewFeature: per-region view rules
        made => new ZyrRegionViewFeature(() => made.Find<ZyrEffectMarksFeature>()?.MyState ?? 0),
        // 103 ZyrBrenxMenuLinksFeature: alerts of great monsters
        made => new ZyrBrenxMenuLinksFeature(made.Find<ZyrUniqueHistoryFeature>, made.Find<ZyrGameSettingsFeature>),
        // 104 ZyrBrenxLooksFeature: the server's extra looks
        made => new ZyrBrenxLooksFeature(made.Find<ZyrGameSettingsFeature>),
        // 105 ZyrBrenxViewRulesFeature: the server's extra view rule switches
        made => new ZyrBrenxViewRulesFeature(
            () => ZyrClientOptionsFeature.ZoomAllowed && made.Find<ZyrGameSettingsFeature>()?.PageOn(GameSettingsValues.InfiniteZoom) == true),
    ];

    /// <summary>Makes each feature when it is asked for; null stands for one that could not be made. Each call makes new ones.</summary>
    public static IEnumerable<IWorldFeature?> Create()
    {
        var made = new Made();
        foreach (var factory in Factories)
            yield return made.Add(factory);
    }

    /// <summary>The features of one world that have been made so far.</summary>
    sealed class Made
    {
        readonly Dictionary<Type, IWorldFeature> features = [];

        /// <summary>Null until the feature is made.</summary>
        public T? Find<T>() where T : class, IWorldFeature => features.GetValueOrDefault(typeof(T)) as T;

        // One that can't even be made must not cost the ones after it.
        public IWorldFeature? Add(Func<Made, IWorldFeature> factory)
        {
            try
            {
                var feature = factory(this);
                features.Add(feature.GetType(), feature);
                return feature;
            }
            catch (Exception failure)
            {
                Log.Error("[ZyrMobile] a feature could not be made", failure);
                return null;
            }
        }
    }
}
