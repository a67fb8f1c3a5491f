/*
 * Builds the object through which features read the world and act on it. Nearly every slot is a
 * lambda over a field of the world, and it looks that field up at each call, so the slots can be
 * filled before the parts behind them exist and go on working when a part is replaced. A feature
 * calls a slot, the slot hands the call to people, targeting, actions, land, hud or another part,
 * and the answer comes back the same way. Where a slot allows for a missing part, the call falls
 * away or gives a neutral value such as 0, null or false.
 */
namespace ZyrMobile.Stage.Game;

// What features reach of the world. Each slot leads to the part that does the work, which may not be there yet.
public sealed partial class ZyrWorld
{
    /// <summary>
    /// ServerConfig, ClientSettings and HudScale are taken when this runs; the lambdas read the
    /// world later. A slot written with ?. may be called before its part exists, while one without
    /// it, such as SelectSink, needs the part to be there: TargetSource gives null without
    /// targeting, and SkillReadySource says true without skill slots. Some slots add a rule of
    /// their own. WalkSink asks StandsUp first and doesn't walk when that is true, UseSkillByIdSink
    /// gives false for an unknown id, and VitalsSink reports 0 as both maxima until the stats
    /// arrive, so callers must not divide by them unchecked.
    /// </summary>
    WorldServices MakeServices(MyCharacter first) => new(data, first, models)
    {
        ServerConfig = ServerConfig,
        ClientSettings = ClientSettings,
        HudScale = HudScale,

        // The line, and the way out
        TrySendPacket = packet => line.TrySend(packet),
        SendPacket = packet => line.Send(packet),
        LeaveToTitleSource = () => Leave(null),
        LeavesSoonSink = () => leavesSoon = true,

        // Who is around, and where
        FindEntity = Find,
        EntitiesSource = () => people.All,
        EntityCountSource = () => people.All.Count,
        TargetSource = () => targeting?.Target,
        CreateActorSource = (body, kind, name, tag, worn, avatars, plus) => people.CreateActor(body, kind, name, tag, worn, avatars, plus),
        FindSkillObjectSource = (uint uid, out uint skill, out Vector3 at) => people.FindSkillObject(uid, out skill, out at),
        CosRenamedSink = (uid, name) => people.RenamePet(uid, name),
        ScenePositionSource = (region, x, y, z) => land.ToScene(region, x, y, z),
        RegionOfSource = (Vector3 scene, out Vector3 local) => land.PlaceOf(scene, out local),
        ShakeCameraSource = (amplitude, lengthMs, stepMs) => rig?.Shake(amplitude, lengthMs, stepMs),

        // What I do, and what became of it
        SelectSink = uid => targeting.Select(uid),
        AttackSink = uid => actions.Attack(uid),
        UseSkillSink = skill => actions.UseSkill(skill),
        UseSkillByIdSink = (id, ownedTest) => data.Skills?.Get(id) is { } skill && actions.UseSkill(skill, ownedTest),
        SkillReadySource = skill => SkillSlots?.IsReady(skill) ?? true,
        WalkSink = scene => !walk.StandsUp() && walk.WalkTo(scene),
        ActionBusySource = () => my.Busy,
        ActionIdleSink = () => actions.IsIdle,
        ActionGuardedSource = () => !actions.IsFree,
        ActionSentSink = () => walk.ActionSent(),
        SinceActionRefusedSink = () => (float)actions.SinceRefused,
        SinceMoveRefusedSink = () => (float)bagAnswers.SinceRefused,
        ActionRefusalsSink = () => actions.Refusals,
        ActionRefusedErrorSink = () => actions.RefusedError,
        // How much he can have is only known with the first stats.
        VitalsSink = (out uint hp, out uint maxHp, out uint mp, out uint maxMp) =>
            (hp, maxHp, mp, maxMp) = my.Stats == null ? (my.Hp, 0, my.Mp, 0) : (my.Hp, my.MaxHp, my.Mp, my.MaxMp),
        MpSource = () => my.Mp,
        GmActSink = action => gmActions.Do(action),
        AutoPathSink = (region, x, z, name) => autoPath.Go(region, x, z, name),
        AutoPathRouteSource = () => autoPath.Path.Corners(),
        AutoPathGoalSource = () => autoPath.Path.Goal,
        AutoPathBusySource = () => autoPath?.Busy == true,
        AutoPathCancelledSource = () => autoPath.Path.EndedByCancel,
        StorageMovesRefused = () => services.IsHeld(Holds.StorageMoves),

        PetAttackTest = prey => sides.JudgeForPet(prey),
        MarkInputsOf = entity => sides.MarkInputsOf(entity),
        ChangeModel = (uid, body, items) => people.ChangeModel(uid, body, items),
        RingSource = () => land.Ring,
        QuestGo = (quest, code, name) => autoPath.GoToQuest(quest, code, name),
        ExternalAction = id => actions.PerformExternal(id),
        SelectMember = member => targeting.SelectMember(member),

        // My party
        PartyMemberSource = name => sides.InMyParty(name),
        InPartySource = () => models.Party.Exists,
        PartyNamesSource = () => models.Party.Exists ? models.Party.Members.ConvertAll(static member => member.Name) : null,
        PartyLevelSource = name => models.Party.FindByName(name)?.Level ?? 0,

        // Lines and banners
        ShowNotice = text => hud?.ShowNotice(text),
        NotifySource = (kind, text) => hud?.ShowNotify(kind, text),
        TakeBackWarningSink = text => hud?.Warning?.TakeBack(text),
        SystemLineSource = (text, type) => hud?.ShowSystemMessage(text, type),
        SystemLineArgbSource = (text, argb) => hud?.ShowSystemMessage(text, argb),
        MessageStateSource = () => (services.FortressWarHere ? MessageState.FortressWar : MessageState.None)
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
            // The other note slots drop their text silently when there is no message box. This one
            // has a callback that a feature may be waiting for, so it needs a body of two steps:
            // hand the note over, then report whether anybody took it.
            messageBox?.Notify(title, text, closed);
            // False means that no box took the note and that closed was handed to nobody, so the
            // caller must go on by itself instead of waiting for it.
            return messageBox != null;
        },

        // Room on the screen
        TopRowLeftSource = () => hud?.TopRowLeft ?? 0,
        TopRowTopSource = () => hud?.TopRowTop ?? 0,
        TopRowBottomSource = () => hud?.TopRowBottom ?? 0,
    };
}
