using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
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
        services.Inventory = new(me);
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
        services.VitalsSink = (out uint hp, out uint maxHp, out uint mp, out uint maxMp) => (hp, maxHp, mp, maxMp) = (myHp, myMaxHp, myMp, myMaxMp);
        services.MpSource = () => myMp;
        services.SinceActionRefusedSink = () => (float)(Clock.Real - actionRefusedAt);
        services.SinceMoveRefusedSink = () => (float)(Clock.Real - moveRefusedAt);
        services.ActionRefusalsSink = () => actionRefusals;
        services.ActionRefusedErrorSink = () => actionRefusedError;
        services.GmActSink = DoGmAction;
        services.AutoPathSink = (region, x, z, name) => AutoPathTo(region, x, z, name);
        services.StorageMovesRefused = StorageMovesRefused;
        services.UseSkillByIdSink = (id, ownedTest) => data.Skills?.Get(id) is { } skill && UseSkill(skill, ownedTest);
        BindMessages();

        KeyWalk.CastFaces = static entity => ZyrCombatFeature.CastTurns(entity.UniqueId);
        ZyrEntity.ControlledDirectionSnapped = _ => KeyWalk.Snapped();
        services.ShakeCameraSource = (amplitude, lengthMs, stepMs) => rig?.Shake(amplitude, lengthMs, stepMs);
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
        services.WhisperSource = name => hud.Chat?.WhisperTo(name);
        services.TopRowLeftSource = () => hud.TopRowLeft;
        services.TopRowTopSource = () => hud.TopRowTop;
        services.TopRowBottomSource = () => hud.TopRowBottom;

        var box = messageBox!;
        services.AskQuestion = (text, answer) => box.Ask(text, null, null, answer);
        services.AskNumberedQuestion = (text, answer) => box.AskNumbered(null, text, null, null, answer);
        services.AskNumberedBoxQuestion = (number, text, answer) => box.AskNumbered(number, null, text, null, null, answer);
        services.AskSimpleSink = (title, lines, answer) => box.AskSimpleArgb(title, lines ?? [], answer);
        services.AskForText = (prompt, initial, limit, numeric, done) => box.AskText(prompt, initial ?? "", null, done, limit, numeric);
        services.NoteBoxSink = text => box.Notify(text, null);
        services.TitledNoteBoxSink = (title, text, closed) =>
        {
            box.Notify(title, text, closed);
            return true;
        };
    }
}
