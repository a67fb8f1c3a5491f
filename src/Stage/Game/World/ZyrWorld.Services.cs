using ZyrMobile.Engine;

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
        services.ShakeCameraSource = (amplitude, lengthMs, stepMs) => rig?.Shake(amplitude, lengthMs, stepMs);
    }
}
