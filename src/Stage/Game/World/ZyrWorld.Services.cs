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
        services.EntitiesSource = () => people.All;
        services.EntityCountSource = () => people.All.Count;
        services.CreateActorSource = (body, kind, name, tag, worn, avatars, plus) => people.CreateActor(body, kind, name, tag, worn, avatars, plus);
        services.FindSkillObjectSource = (uint uid, out uint skill, out Vector3 at) => people.FindSkillObject(uid, out skill, out at);
        services.CosRenamedSink = (uid, name) => people.RenamePet(uid, name);
        services.ScenePositionSource = (region, x, y, z) => land.ToScene(region, x, y, z);
        services.RegionOfSource = (Vector3 scene, out Vector3 local) => land.PlaceOf(scene, out local);
        services.SelectSink = uid => targeting.Select(uid);
        services.AttackSink = uid => actions.Attack(uid);
        services.UseSkillSink = skill => actions.UseSkill(skill);
        services.WalkSink = scene => walk.WalkTo(scene);
        services.ActionBusySource = () => my.Busy;
        services.ActionIdleSink = () => actions.IsIdle;
        services.ActionGuardedSource = () => !actions.IsFree;
        // How much he can have is only known with the first stats.
        services.VitalsSink = (out uint hp, out uint maxHp, out uint mp, out uint maxMp) =>
            (hp, maxHp, mp, maxMp) = my.Stats == null ? (my.Hp, 0, my.Mp, 0) : (my.Hp, my.MaxHp, my.Mp, my.MaxMp);
        services.MpSource = () => my.Mp;
        services.SinceActionRefusedSink = () => (float)actions.SinceRefused;
        services.SinceMoveRefusedSink = () => (float)(Clock.Real - moveRefusedAt);
        services.ActionRefusalsSink = () => actions.Refusals;
        services.ActionRefusedErrorSink = () => actions.RefusedError;
        services.GmActSink = action => gmActions.Do(action);
        services.AutoPathSink = (region, x, z, name) => autoPath.Go(region, x, z, name);
        services.AutoPathRouteSource = () => autoPath.Path.Corners();
        services.AutoPathBusySource = () => autoPath?.Busy == true;
        services.AutoPathCancelledSource = () => autoPath.Path.EndedByCancel;
        services.NpcWindow?.AutoPathRowUnusable = AutoPath.TeleportRowUnusable;
        services.TargetSource = () => target;
        services.ActionSentSink = () => walk.ActionSent();
        services.SkillReadySource = skill => SkillSlots?.IsReady(skill) ?? true;
        services.ItemClaimedByPetSource = item => pets?.ItemClaimed(item) == true;
        services.BarPageSource = () => underBar?.Page ?? 0;
        services.BottomReserved = underBar?.Height ?? 0;
        services.StorageMovesRefused = StorageMovesRefused;
        services.UseSkillByIdSink = (id, ownedTest) => data.Skills?.Get(id) is { } skill && actions.UseSkill(skill, ownedTest);
        BindParties();
        BindMessages();
        ZyrEntity.ControlledDirectionSnapped = _ => walk.KeyWalk.Snapped();
        if (underBar != null)
            services.Teleported += underBar.CancelDrag;
        services.ShakeCameraSource = (amplitude, lengthMs, stepMs) => rig?.Shake(amplitude, lengthMs, stepMs);
    }

    void BindParties()
    {
        services.PartyMemberSource = name => sides.InMyParty(name);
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
        services.MessageStateSource = () => (services.FortressWarHere ? MessageState.FortressWar : MessageState.None)
            | (CombatPresenter.GreenBlood ? MessageState.ShardPkProhibited : MessageState.None)
            | (ZyrMallFeature.Current is { IsOpen: true } ? MessageState.ItemMallOpen : MessageState.None);
        services.WhisperSource = name => hud.Chat?.WhisperTo(name);
        services.TopRowLeftSource = () => hud.TopRowLeft;
        services.TopRowTopSource = () => hud.TopRowTop;
        services.TopRowBottomSource = () => hud.TopRowBottom;
        services.BesideTargetSource = () => hud.BesideTarget;
        services.RightEdgeRoomSource = () => hud.RightEdgeRoom;
        services.QuestsInViewSink = bottom => hud.SystemLog?.PlaceBelowQuests(bottom);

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
