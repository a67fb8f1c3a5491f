using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What features reach of the world. Each slot leads to the part that does the work.
public sealed partial class ZyrWorld
{
    void BindServices()
    {
        services.Data = data;
        services.Me = me;
        services.ServerConfig = ServerConfig;
        services.ClientSettings = ClientSettings;
        services.HudScale = HudScale;
        services.TrySendPacket = TrySend;
        services.SendPacket = Send;
        services.ReceiveLocalSink = Handle;
        services.LeaveToTitleSource = () => Leave(null);
        services.LeaveToCharactersSource = () =>
        {
            ToCharacters = true;
            Leave(null);
        };
        services.FindEntity = Find;
        services.EntitiesSource = () => entities.All;
        services.EntityCountSource = () => entities.All.Count;
        services.CreateActorSource = CreateActor;
        services.FindSkillObjectSource = FindSkillObject;
        services.CosRenamedSink = CosRenamed;
        services.ScenePositionSource = ServerPoint;
        services.RegionOfSource = MacroRegionOf;
        services.SelectSink = MacroSelect;
        services.AttackSink = MacroAttack;
        services.UseSkillSink = UseSkill;
        services.WalkSink = MacroWalk;
        services.ActionBusySource = () => ActionBusy;
        services.ActionIdleSink = MacroActionIdle;
        services.ActionGuardedSource = () => ActionBusy || ActionRefused();
        // How much he can have is only known with the first stats.
        services.VitalsSink = (out uint hp, out uint maxHp, out uint mp, out uint maxMp) =>
            (hp, maxHp, mp, maxMp) = lastStats == null ? (myHp, 0, myMp, 0) : (myHp, myMaxHp, myMp, myMaxMp);
        services.MpSource = () => myMp;
        services.SinceActionRefusedSink = () => (float)(Clock.Real - actionRefusedAt);
        services.SinceMoveRefusedSink = () => (float)(Clock.Real - moveRefusedAt);
        services.ActionRefusalsSink = () => actionRefusals;
        services.ActionRefusedErrorSink = () => actionRefusedError;
        services.GmActSink = DoGmAction;
        services.AutoPathSink = (region, x, z, name) => AutoPathTo(region, x, z, name);
        services.AutoPathRouteSource = () => AutoPath.Corners();
        services.AutoPathBusySource = () => AutoPath.State != ZyrAutoPath.Phase.Idle;
        services.AutoPathCancelledSource = () => AutoPath.EndedByCancel;
        services.NpcWindow?.AutoPathRowUnusable = AutoPath.TeleportRowUnusable;
        services.TargetSource = () => target;
        services.ActionSentSink = moveGate.ActionSent;
        services.SkillReadySource = skill => SkillSlots?.IsReady(skill) ?? true;
        services.ItemClaimedByPetSource = item => Feature<ZyrCosFeature>()?.ItemClaimed(item) == true;
        services.BarPageSource = () => underBar?.Page ?? 0;
        services.BottomReserved = underBar?.Height ?? 0;
        services.StorageMovesRefused = StorageMovesRefused;
        services.UseSkillByIdSink = (id, ownedTest) => data.Skills?.Get(id) is { } skill && UseSkill(skill, ownedTest);
        BindParties();
        BindMessages();
        KeyWalk.CastFaces = static entity => ZyrCombatFeature.CastTurns(entity.UniqueId);
        ZyrEntity.ControlledDirectionSnapped = _ => KeyWalk.Snapped();
        if (underBar != null)
            services.Teleported += underBar.CancelDrag;
        services.ShakeCameraSource = (amplitude, lengthMs, stepMs) => rig?.Shake(amplitude, lengthMs, stepMs);
    }

    void BindParties()
    {
        services.PartyMemberSource = InMyParty;
        services.InPartySource = () => party.Exists;
        services.PartyNamesSource = () => party.Exists ? party.Members.ConvertAll(static member => member.Name) : null;
        services.PartyLevelSource = name => party.FindByName(name)?.Level ?? 0;
        services.MayInviteSource = () => partyFeature?.MayInvite == true;
        services.InviteSink = uid => partyFeature?.Invite(Find(uid)) == true;
    }

    void BindMessages()
    {
        services.Ui = ZyrHud.SharedRegistry;
        services.HudRoot = (UiRect)hud!.Root.Transform;
        services.AlarmGuides = hud.Alarms;
        services.ShowNotice = Notice;
        services.NotifySource = hud.ShowNotify;
        services.SystemLineSource = hud.ShowSystemMessage;
        services.SystemLineArgbSource = hud.ShowSystemMessage;
        services.AddChatLine = hud.AddChat;
        services.ChatLineSource = (type, text, argb, link) => hud.Chat?.Add((ChatType)type, text, argb, new(0, link, false));
        hud.ChatPanel?.LinkItem = (slot, input, forGlobal) => Feature<ZyrChatAdvancedFeature>()?.TryLinkItem(slot, input, forGlobal);
        hud.ChatPanel?.AboutLink = link => Feature<ZyrTextNotificationFeature>()?.AboutLink(link);
        services.ClearChatLines = () => hud.Chat?.ClearLines();
        services.MessageStateSource = () => (pages?.FortressWarHere == true ? MessageState.FortressWar : MessageState.None)
            | (CombatPresenter.GreenBlood ? MessageState.ShardPkProhibited : MessageState.None)
            | (ZyrMallFeature.Current is { IsOpen: true } ? MessageState.ItemMallOpen : MessageState.None);
        services.WhisperSource = name => hud.Chat?.WhisperTo(name);
        services.TopRowLeftSource = () => hud.TopRowLeft;
        services.TopRowTopSource = () => hud.TopRowTop;
        services.TopRowBottomSource = () => hud.TopRowBottom;
        services.BesideTargetSource = () => hud.BesideTarget;

        var box = messageBox!;
        services.AskQuestion = (text, answer) => box.Ask(text, null, null, answer);
        services.AskNumberedQuestion = (text, answer) => box.AskNumbered(null, text, null, null, answer);
        services.AskNumberedBoxQuestion = (number, text, answer) => box.AskNumbered(number, null, text, null, null, answer);
        services.AskSimpleSink = (title, lines, answer) => box.AskSimpleArgb(title, lines ?? [], answer);
        services.CloseSimpleSink = box.CloseSimple;
        services.AskForText = (prompt, initial, limit, numeric, done) => box.AskText(prompt, initial ?? "", null, done, limit, numeric);
        services.NoteBoxSink = text => box.Notify(text, null);
        services.TitledNoteBoxSink = (title, text, closed) =>
        {
            box.Notify(title, text, closed);
            return true;
        };
    }
}
