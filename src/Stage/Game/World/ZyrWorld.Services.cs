using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What features reach of the world. Each slot leads to the part that does the work, which may not be there yet.
public sealed partial class ZyrWorld
{
    WorldServices MakeServices() => new(data, me, models)
    {
        ServerConfig = ServerConfig,
        ClientSettings = ClientSettings,
        Drafts = Drafts,
        HudScale = HudScale,

        // The line, and the way out
        TrySendPacket = TrySend,
        SendPacket = Send,
        ReceiveLocalSink = Handle,
        LeaveToTitleSource = () => Leave(null),
        LeaveToCharactersSource = () =>
        {
            ToCharacters = true;
            Leave(null);
        },

        // Who is around, and where
        FindEntity = Find,
        EntitiesSource = () => entities.All,
        EntityCountSource = () => entities.All.Count,
        TargetSource = () => target,
        CreateActorSource = CreateActor,
        FindSkillObjectSource = FindSkillObject,
        CosRenamedSink = CosRenamed,
        ScenePositionSource = ServerPoint,
        RegionOfSource = MacroRegionOf,
        ShakeCameraSource = (amplitude, lengthMs, stepMs) => rig?.Shake(amplitude, lengthMs, stepMs),

        // What I do, and what became of it
        SelectSink = MacroSelect,
        AttackSink = MacroAttack,
        UseSkillSink = UseSkill,
        UseSkillByIdSink = (id, ownedTest) => data.Skills?.Get(id) is { } skill && UseSkill(skill, ownedTest),
        SkillReadySource = skill => SkillSlots?.IsReady(skill) ?? true,
        WalkSink = MacroWalk,
        ActionBusySource = () => ActionBusy,
        ActionIdleSink = MacroActionIdle,
        ActionGuardedSource = () => ActionBusy || ActionRefused(),
        ActionSentSink = moveGate.ActionSent,
        SinceActionRefusedSink = () => (float)(Clock.Real - actionRefusedAt),
        SinceMoveRefusedSink = () => (float)(Clock.Real - moveRefusedAt),
        ActionRefusalsSink = () => actionRefusals,
        ActionRefusedErrorSink = () => actionRefusedError,
        // How much he can have is only known with the first stats.
        VitalsSink = (out uint hp, out uint maxHp, out uint mp, out uint maxMp) =>
            (hp, maxHp, mp, maxMp) = lastStats == null ? (myHp, 0, myMp, 0) : (myHp, myMaxHp, myMp, myMaxMp),
        MpSource = () => myMp,
        GmActSink = DoGmAction,
        ItemClaimedByPetSource = item => pets?.ItemClaimed(item) == true,
        AutoPathSink = (region, x, z, name) => AutoPathTo(region, x, z, name),
        AutoPathRouteSource = () => AutoPath.Corners(),
        AutoPathBusySource = () => AutoPath.State != ZyrAutoPath.Phase.Idle,
        AutoPathCancelledSource = () => AutoPath.EndedByCancel,
        StorageMovesRefused = StorageMovesRefused,

        // My party
        PartyMemberSource = InMyParty,
        InPartySource = () => party.Exists,
        PartyNamesSource = () => party.Exists ? party.Members.ConvertAll(static member => member.Name) : null,
        PartyLevelSource = name => party.FindByName(name)?.Level ?? 0,
        MayInviteSource = () => partyFeature?.MayInvite == true,
        InviteSink = uid => partyFeature?.Invite(Find(uid)) == true,

        // Lines and banners
        ShowNotice = Notice,
        NotifySource = (kind, text) => hud?.ShowNotify(kind, text),
        SystemLineSource = (text, type) => hud?.ShowSystemMessage(text, type),
        SystemLineArgbSource = (text, argb) => hud?.ShowSystemMessage(text, argb),
        MessageStateSource = () => (pages?.FortressWarHere == true ? MessageState.FortressWar : MessageState.None)
            | (CombatPresenter.GreenBlood ? MessageState.ShardPkProhibited : MessageState.None)
            | (ZyrMallFeature.Current is { IsOpen: true } ? MessageState.ItemMallOpen : MessageState.None),
        AddChatLine = text => hud?.AddChat(text),
        ChatLineSource = (type, text, argb, link) => hud?.Chat?.Add((ChatType)type, text, argb, new(0, link, false)),
        ClearChatLines = () => hud?.Chat?.ClearLines(),
        WhisperSource = name => hud?.Chat?.WhisperTo(name),

        // Questions
        AskQuestion = (text, answer) => messageBox?.Ask(text, null, null, answer),
        AskNumberedQuestion = (text, answer) => messageBox?.AskNumbered(null, text, null, null, answer),
        AskNumberedBoxQuestion = (number, text, answer) => messageBox?.AskNumbered(number, null, text, null, null, answer),
        AskSimpleSink = (title, lines, answer) => messageBox?.AskSimpleArgb(title, lines ?? [], answer),
        CloseSimpleSink = answer => messageBox?.CloseSimple(answer) == true,
        AskForText = (prompt, initial, limit, numeric, done) => messageBox?.AskText(prompt, initial ?? "", null, done, limit, numeric),
        NoteBoxSink = text => messageBox?.Notify(text, null),
        TitledNoteBoxSink = (title, text, closed) =>
        {
            messageBox?.Notify(title, text, closed);
            return messageBox != null;
        },

        // Room on the screen
        TopRowLeftSource = () => hud?.TopRowLeft ?? 0,
        TopRowTopSource = () => hud?.TopRowTop ?? 0,
        TopRowBottomSource = () => hud?.TopRowBottom ?? 0,
        BesideTargetSource = () => hud?.BesideTarget ?? float.PositiveInfinity,
        BarPageSource = () => underBar?.Page ?? 0,
    };

    /// <summary>Lets features build windows, and gives what lies below the services its hooks.</summary>
    void BindServices()
    {
        (services.Ui, services.HudRoot, services.AlarmGuides) = (ZyrHud.SharedRegistry, (UiRect)hud!.Root.Transform, hud.Alarms);
        services.BottomReserved = underBar?.Height ?? 0;
        if (underBar != null)
            services.Teleported += underBar.CancelDrag;
        KeyWalk.CastFaces = static entity => ZyrCombatFeature.CastTurns(entity.UniqueId);
        ZyrEntity.ControlledDirectionSnapped = _ => KeyWalk.Snapped();
        hud.ChatPanel?.LinkItem = (slot, input, forGlobal) => Feature<ZyrChatAdvancedFeature>()?.TryLinkItem(slot, input, forGlobal);
        hud.ChatPanel?.AboutLink = link => Feature<ZyrTextNotificationFeature>()?.AboutLink(link);
    }
}
