using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// From one place to another in one leap, behind the loading picture.
public sealed partial class ZyrWorld
{
    /// <summary>A teleport that takes longer, in seconds, has lost its server.</summary>
    const float LongestTeleport = 30;

    const byte DeadState = 2;

    /// <summary>Seconds since the teleport began that the server has not ended yet; null when none runs.</summary>
    float? teleporting;

    /// <summary>The character's data while a teleport collects it.</summary>
    readonly PartedPacket teleportData = new(WorldProtocol.CharacterData, WorldProtocol.MaxCharacterData);

    void HandleTeleports()
    {
        line.On(WorldProtocol.TeleportBegins, packet => BeginTeleport(LoadingScreen.ReadRegion(packet)));
        line.On(WorldProtocol.CharacterDataBegin, _ => teleportData.Begin());
        line.On(WorldProtocol.CharacterData, packet =>
        {
            if (!WorldLine.TakePart(teleportData, packet))
                Leave("The server sent more character data than the game can read");
        });
        line.On(WorldProtocol.CharacterDataEnd, _ => FinishTeleport());
        line.On(CelestialProtocol.UniqueIdAndClock, packet =>
        {
            if (!CelestialProtocol.TryRead(packet, withUniqueId: true, out var mine, out var day, out var hour, out var minute))
                return;
            SetMyUid(mine);
            ShowMaxLevelIcon();
            if (Environment.Lives())
                Environment.SetClock(day, hour, minute);
        });
        // What leads to a teleport decides about its picture.
        line.Sent += request =>
        {
            if (request.Opcode == NpcProtocol.TeleportRequest)
                cover.NextPicture = LoadingScreen.ModeTeleport;
        };
        my.Died += () => cover.NextPicture = LoadingScreen.ModeRebirth;
    }

    void BeginTeleport(ushort region)
    {
        line.Send(CombatProtocol.ConfirmTeleport());
        if (hud?.LoadingPanel is { } panel)
            panel.ActiveSelf = true;
        cover.Show(cover.NextPicture, region);
        teleporting = 0;
        ZyrCrashReports.SetPhase("teleport");
        land.ReadAhead(new(region, 0, 0, 0));
        walk.TeleportBegins();
        rig?.SpendPress();
        targeting.SetTarget(null);
        autoPath.TeleportBegins();
        services.TeleportRegion = region;
        services.RaiseTeleportStarted();
        people.Clear();
        services.Buffs?.Clear();
        land.Ring?.Hide();
        ZyrEffect.DropWorld();
    }

    /// <summary>Once a frame: nobody stands behind the picture for ever.</summary>
    void AwaitArrival()
    {
        // A frame in which the program stood still is no waiting.
        teleporting += Math.Min(Clock.UnscaledDelta, 1);
        if (teleporting > LongestTeleport && agent != null)
            LoseLine();
    }

    void FinishTeleport()
    {
        if (teleportData.End() is not { } packet)
            return;
        try
        {
            Arrive(CharacterDataReader.Read(packet, data, me.Name));
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] teleport", failure);
            Leave($"Could not load the new area: {failure.Message}");
        }
    }

    void Arrive(MyCharacter arrived)
    {
        my.Arrive(services.Me = arrived);
        SetMyUid(me.UniqueId);
        targeting.ForgetAwaited();
        sides.Forget();
        my.Dress();
        ZyrNavigation.EventZones.FlagWorldTeam = me.PkFlag;
        land.SyncDungeon();
        models.Inventory.Reset(me);
        people.DressMeAnew();
        PlaceMe();
        buffs.AddMine();
        miniInfo?.CharacterLoaded();
        land.Stream(cover.IsUp, leapt: true);
        if (Environment.Lives())
            Environment.SetServerTime(me.ServerTime);
        ServerClock.Shared.Sync(me.ServerTime, me.ServerTimeAt);
        quickslots.Load();
        line.Send(WorldProtocol.LoadingFinished());
        line.Send(WorldProtocol.LoadingFinishedExtra());
        quickslots.PutStarterActions();
        if (hud?.LoadingPanel is { } panel)
            panel.ActiveSelf = false;
        teleporting = null;
        services.RaiseTeleported();
        autoPath.Path.Teleported();
    }

    void SetMyUid(uint uid)
    {
        var old = player.Lives() ? player.UniqueId : me.UniqueId;
        if (uid == 0)
            return;
        me.UniqueId = uid;
        if (uid == old)
            return;
        if (player.Lives())
            player.ChangeUniqueId(uid);
        services.Buffs?.Rename(old, uid);
    }

    void PlaceMe()
    {
        my.SetVitals(me.Hp, me.Mp);
        if (!player.Lives())
            return;
        (player.WalkSpeed, player.RunSpeed) = (WorldPeople.SpeedOr(me.WalkSpeed, MovementTuning.WalkSpeed), WorldPeople.SpeedOr(me.RunSpeed, MovementTuning.RunSpeed));
        ZyrCastSpeed.Set(player, me.VuveSpeed);
        player.SpawnMotion(me.Movement is { } gait && MotionRules.SpawnWalking(gait.WalkFlag), me.MotionState);
        player.Level = me.Level;
        player.Teleport(land.ToScene(me.Position));
        player.SetAngle(me.Angle);
        player.LifeState = me.LifeState;
        if (me.LifeState == DeadState && !player.Dead)
            player.Die(fell: false);
        else if (me.LifeState != DeadState && player.Dead)
            player.Revive();
    }
}
