/*
 * Holds a fixed table of factories and runs it from top to bottom, handing the features out one at
 * a time. Features that need each other are not passed as objects but as lookups into a registry,
 * Made, which belongs to a single run and which each factory receives. A lookup is answered when
 * it is called, so it finds a feature that was made long after the one that asks. The table itself
 * is static and keeps nothing of any world, because what differs between runs lives in the
 * registry alone. A factory that throws costs its own feature and leaves the rest of the run
 * going.
 */
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Game.Brenx.Reverse;
using ZyrMobile.Stage.Game.Macro;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Game.SystemMenu;

namespace ZyrMobile.Stage.Game;

/// <summary>All that one can do in the world, in the order in which it attaches and ticks; it leaves in the reverse.</summary>
public static class WorldFeatures
{
    // What a feature asks of another one goes through a lookup, since that one may come later.
    static readonly Func<Made, IWorldFeature>[] Factories =
    [
        static _ => new ZyrBrenxSwitchesFeature(),
        static _ => new ZyrCombatFeature(),
        made => new ZyrResurrectFeature(() => made.Find<ZyrSystemLinesFeature>()?.StopReviveCountdown()),
        static _ => new ZyrQuestionBoxesFeature(),
        static _ => new ZyrGroundLeanFeature(),
        made => new ZyrPetBuffsFeature(made.Find<ZyrCosFeature>),
        static _ => new ZyrEmotionFeature(),
        static _ => new ZyrBerserkFeature(),
        made => new ZyrCharacterSightFeature(made.Find<ZyrGameSettingsFeature>),
        made => new ZyrGmConsoleFeature(made.Find<ZyrGachaFeature>),
        made => new ZyrCosFeature { SkillTimesOf = pet => made.Find<ZyrPetBuffsFeature>()?.TimesOf(pet) },
        static _ => new ZyrMonsterRideFeature(),
        static _ => new ZyrPagesFeature(),
        static _ => new ZyrFortressCountdownFeature(),
        made => new ZyrRegionBannerFeature(() => made.Find<ZyrPagesFeature>()?.FortressHere ?? 0),
        static _ => new ZyrEventWordFeature(),
        static _ => new ZyrEquipStateFeature(),
        made => new ZyrQuestSceneFeature(made.Find<ZyrCosFeature>),
        static _ => new ZyrFortressTargetsFeature(),
        static _ => new ZyrTransformFeature(),
        made => new ZyrQuestFeature { ShowOnMap = (quest, code) => made.Find<ZyrWorldMapFeature>()?.ShowQuest(quest, code) },
        static _ => new ZyrInstanceEntryFeature(),
        made => new ZyrQuestAlarmFeature(made.Find<ZyrQuestFeature>),
        static _ => new ZyrAlarmIconsFeature(),
        static _ => new ZyrPartyFeature(),
        made => new ZyrQuickStateFeature(made.Find<ZyrCosFeature>),
        made => new ZyrWorldMapFeature { QuestNpcsOf = id => made.Find<ZyrQuestFeature>()?.Find(id)?.Npcs },
        made => new ZyrCommunityFeature(() => made.Find<ZyrGameSettingsFeature>() is { BlockFriendRequests: true }),
        static _ => new ZyrAcademyFeature(),
        made => new ZyrTradeFeature(made.Find<ZyrCosFeature>),
        static _ => new ZyrAvatarMagicFeature(),
        made => new ZyrSpecialtyFeature(made.Find<ZyrCosFeature>),
        static _ => new ZyrSoundFeature(),
        static _ => new ZyrFootprintsFeature(),
        static _ => new ZyrAmbientEffectsFeature(),
        static _ => new ZyrSkillObjectFeature(),
        made => new ZyrSystemLinesFeature(zone => made.Find<ZyrWorldMapFeature>()?.StructureOn(zone) ?? 0),
        made => new ZyrAlchemyFeature(made.Find<ZyrGameSettingsFeature>),
        made => new ZyrGachaFeature(made.Find<ZyrAlchemyFeature>),
        made => new ZyrConsignmentFeature(() => made.Find<ZyrAlchemyFeature>() is { WindowOpen: true }),
        static _ => new ZyrStallNetworkFeature(),
        static _ => new ZyrOfflineStallFeature(),
        made => new ZyrAutoPotionFeature(made.Find<ZyrPagesFeature>, made.Find<ZyrMacroFeature>),
        made => new ZyrMacroFeature(made.Find<ZyrCosFeature>, static () => ZyrRegionViewFeature.Now.MacroBlocked),
        made => new ZyrSleepFeature(made.Find<ZyrMacroFeature>),
        static _ => new ZyrGuildFeature(),
        static _ => new ZyrDamageCounterFeature(),
        made => new ZyrUniqueHistoryFeature(made.Find<ZyrWorldMapFeature>, made.Find<ZyrDamageCounterFeature>),
        made => new ZyrPetFilterFeature(made.Find<ZyrCosFeature>),
        made => new ZyrWorldMapPingFeature(made.Find<ZyrWorldMapFeature>),
        static _ => new ZyrGuildWarFeature(),
        static _ => new ZyrNpcTravelFeature(),
        made => new ZyrFortressFeature(made.Find<ZyrPagesFeature>, made.Find<ZyrWorldMapFeature>),
        made => new ZyrOptionFeature { MyMarkByte = () => made.Find<ZyrPagesFeature>()?.MyMarkByte ?? 0 },
        static _ => new ZyrSystemFeature(),
        made => new ZyrGameGuideFeature(made.Find<ZyrQuestFeature>) { GoTo = quest => made.Find<ZyrQuestFeature>()?.GoToGiver(quest) == true },
        static _ => new ZyrMessageTipFeature(),
        made => new ZyrNoticeFeature(id => made.Find<ZyrSystemLinesFeature>()?.EventKnown(id) == true, made.Find<ZyrTextNotificationFeature>),
        static _ => new ZyrTextNotificationFeature(),
        static _ => new ZyrEventMessageFeature(),
        made => new ZyrJobFeature(made.Find<ZyrPagesFeature>),
        static _ => new ZyrMallFeature(),
        made => new ZyrBagItemsFeature(() => made.Find<ZyrFortressFeature>()?.ItemFacts ?? default, () => made.Find<ZyrCosFeature>()?.Riding == true)
        {
            PickMapPoint = (picked, closed) => made.Find<ZyrWorldMapFeature>()?.BeginPointPick(picked, closed) == true,
        },
        made => new ZyrBoardItemsFeature((bundle, linked) => made.Find<ZyrBagItemsFeature>()?.AskBundleReverseReturn(bundle, linked) == true,
            () => made.Find<ZyrCosFeature>()?.Selected is { Kind: CosKind.Transport }),
        static _ => new ZyrDelayInfoFeature(),
        static _ => new ZyrCollectionFeature(),
        static _ => new ZyrReputationFeature(),
        static _ => new ZyrInspectFeature(),
        static made => new ZyrFixedSkyFeature(() => made.Find<ZyrPagesFeature>()?.FortressWarMusic == true),
        made => new ZyrWeatherEventFeature(id => made.Find<ZyrSystemLinesFeature>()?.EventKnown(id) == true),
        static _ => new ZyrTimerWindowsFeature(),
        made => new ZyrArenaFeature(made.Find<ZyrNpcTravelFeature>),
        static _ => new ZyrDimensionReentryFeature(),
        static _ => new ZyrMonsterViewFeature(),
        made => new ZyrEffectMarksFeature(() => made.Find<ZyrMacroFeature>()?.HuntOn == true),
        static _ => new ZyrItemPlusFeature(),
        static _ => new ZyrReEnterFeature(),
        made => new ZyrGameStatusFeature(() => made.Find<ZyrGameSettingsFeature>()?.PageOn(ZyrGameSettingsFeature.FpsPing) != false),
        static _ => new ZyrActionWndCommandFeature(static () => ZyrRegionViewFeature.Now.World),
        static _ => new ZyrWebPageFeature(),
        static _ => new ZyrClimateFeature(),
        static _ => new ZyrClientOptionsFeature(),
        made => new ZyrBrenxNoticesFeature(made.Find<ZyrTextNotificationFeature>, made.Find<ZyrGameSettingsFeature>),
        static _ => new ZyrPickupEffectFeature(),
        made => new ZyrChatAdvancedFeature(made.Find<ZyrTextNotificationFeature>),
        static _ => new ZyrBrenxMenuFeature(),
        static _ => new ZyrChestFeature(),
        made => new ZyrBrenxStallGuideFeature(() => made.Find<ZyrStallNetworkFeature>()?.Open()),
        static _ => new ZyrCalendarFeature(),
        static _ => new ZyrBrenxGuidesFeature(),
        static _ => new ZyrPatchNotesFeature(),
        static _ => new ZyrRankingsFeature { ShowTeamLog = ZyrArenaFeature.ShowTeamLog, SetTeamLog = ZyrArenaFeature.SetTeamLog, TeamLogOn = static () => ZyrArenaFeature.TeamLogOn },
        static _ => new ZyrFortressCounterFeature(),
        made => new ZyrEventRegistersFeature(page => made.Find<ZyrBrenxGuidesFeature>()?.OpenWeb(page)),
        static _ => new ZyrVuveTitlesFeature(),
        static _ => new ZyrNameColorsFeature(),
        static _ => new ZyrJobViewFeature(),
        static _ => new ZyrAchievementsFeature(),
        static _ => new ZyrAccountLockFeature(),
        static _ => new ZyrReverseExtraFeature(),
        static _ => new ZyrPartyMatchSpectateFeature(),
        made => new ZyrGameSettingsFeature(made.Find<ZyrUniqueHistoryFeature>, made.Find<ZyrMacroFeature>),
        made => new ZyrRegionViewFeature(() => made.Find<ZyrEffectMarksFeature>()?.MyState ?? 0),
        made => new ZyrBrenxMenuLinksFeature(made.Find<ZyrUniqueHistoryFeature>, made.Find<ZyrGameSettingsFeature>),
        made => new ZyrBrenxLooksFeature(made.Find<ZyrGameSettingsFeature>),
        made => new ZyrBrenxViewRulesFeature(
            () => ZyrClientOptionsFeature.ZoomAllowed && made.Find<ZyrGameSettingsFeature>()?.PageOn(GameSettingsValues.InfiniteZoom) == true),
    ];

    /// <summary>Makes each feature when it is asked for; null stands for one that could not be made. Each call makes new ones.</summary>
    public static IEnumerable<IWorldFeature?> Create()
    {
        // Runs only when the result is enumerated, not when Create is called, and runs again for
        // each enumeration. Going through the same result twice therefore gives two separate sets
        // of features, each with its own registry, so a caller that wants one set has to enumerate
        // once and keep what it gets. Control returns to the caller after each feature, before the
        // next factory runs: whatever the caller does with a feature at that moment can't yet look
        // up those further down the table. A failed feature still takes its turn as null, which
        // the caller has to skip.
        var made = new Made();
        foreach (var factory in Factories)
            yield return made.Add(factory);
    }

    /// <summary>The features of one world that have been made so far.</summary>
    sealed class Made
    {
        /// <summary>
        /// Keyed by the exact class of the feature, so Find has to name that class; asking for a
        /// base class or an interface gives null. Lookups read this at the time of the call.
        /// ZyrPetBuffsFeature and ZyrCosFeature show why: each asks for the other, so no order of
        /// the table could give both a finished object. A feature that failed never gets in and
        /// stays null for the whole run, which is why the callers carry a fallback: the fortress
        /// number becomes 0, and the FpsPing page counts as on when the settings feature is
        /// missing.
        /// </summary>
        readonly Dictionary<Type, IWorldFeature> features = [];

        /// <summary>Null until the feature is made.</summary>
        public T? Find<T>() where T : class, IWorldFeature => features.GetValueOrDefault(typeof(T)) as T;

        // One that can't even be made must not cost the ones after it.
        public IWorldFeature? Add(Func<Made, IWorldFeature> factory)
        {
            // Covers the constructor, the property initialisers in the table and the registration
            // below, but nothing that happens to the feature afterwards. Errors while it attaches
            // or ticks are for whoever calls those methods.
            try
            {
                // The registry passes itself along so that the factory can build lookups from it.
                // They should only be stored at this point, not called: a constructor that called
                // one would get null for everything further down the table, and for itself as
                // well. ZyrResurrectFeature, third in the table, asks for ZyrSystemLinesFeature
                // this way and finds it only once the run has gone far enough.
                var feature = factory(this);
                // Throws when a feature of the same class is already there. A second table entry
                // for one class would thus be logged and come out as null, while the first stays
                // registered and is the one that lookups find. Registering comes before the
                // return, so a feature can be found by the time the caller receives it.
                features.Add(feature.GetType(), feature);
                return feature;
            }
            catch (Exception failure)
            {
                // The text names no feature; the exception logged with it has to tell which
                // factory threw.
                Log.Error("[ZyrMobile] a feature could not be made", failure);
                // Later lookups of this feature give the same null as before its turn, so the
                // features that ask for it need no separate case for a failure.
                return null;
            }
        }
    }
}
