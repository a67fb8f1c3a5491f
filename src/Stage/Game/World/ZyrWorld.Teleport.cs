using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// From one place to another in one leap, behind the loading picture.
public sealed partial class ZyrWorld
{
    /// <summary>Which picture the next teleport shows.</summary>
    int loadingMode = LoadingScreen.ModeEnterWorld;

    void BeginTeleport(ushort region)
    {
        TrySend(CombatProtocol.ConfirmTeleport());
        if (hud?.LoadingPanel is { } panel)
            panel.ActiveSelf = true;
        StartLoadingScreen(loadingMode, region);
        ZyrCrashReports.SetPhase("teleport");
        ReadAhead(new(region, 0, 0, 0));
        moveRtt.Clear();
        KeyWalk.QuickStopped();
        hud?.Joystick?.Unlock();
        SetTarget(null);
        if (AutoPath.AwaitsTeleport)
            AutoPath.TeleportBegan();
        else
            AutoPath.Cancel("a teleport");
        services.TeleportRegion = region;
        services.RaiseTeleportStarted();

        worldClearing = true;
        // Who goes may take others along.
        for (var i = entities.All.Count - 1; i >= 0; i = Math.Min(i, entities.All.Count) - 1)
            DespawnSafely(entities.All[i].UniqueId);
        worldClearing = false;
        skillObjects.Clear();
        hiddenGates.Clear();
        services.Buffs?.Clear();
        EmptyWorldEffects();
        services.NpcWindow?.Close(tellServer: false);
        npcLock.Clear();
        storageWindow?.Hide();
        (storage.Loaded, storageNpc) = (false, 0);
        storageData.Drop();
        EndExchange();
        EndStall();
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
        me = services.Me = arrived;
        SetMyUid(me.UniqueId);
        pendingSelect = 0;
        ResetPk(me);
        ApplyMyJob(me);
        ZyrNavigation.EventZones.FlagWorldTeam = me.PkFlag;
        SyncDungeon();
        services.Inventory?.Reset(me);
        DressFromCharacterData(me);
        PlacePlayer(me);
        AddOwnBuffs(me);
        miniInfo?.CharacterLoaded();
        StreamRegions(force: true);
        if (Environment.Lives())
            Environment.SetServerTime(me.ServerTime);
        ServerClock.Shared.Sync(me.ServerTime, me.ServerTimeAt);
        LoadSets(me);
        TrySend(WorldProtocol.LoadingFinished());
        TrySend(WorldProtocol.LoadingFinishedExtra());
        PutStarterBar(me);
        if (hud?.LoadingPanel is { } panel)
            panel.ActiveSelf = false;
        UpdateExperience();
        services.RaiseTeleported();
        AutoPath.Teleported();
    }

    void PlacePlayer(MyCharacter me)
    {
        SetMyVitals(me.Hp, me.Mp);
        if (!player.Lives())
            return;
        (player.WalkSpeed, player.RunSpeed) = (SpeedOr(me.WalkSpeed, MovementTuning.WalkSpeed), SpeedOr(me.RunSpeed, MovementTuning.RunSpeed));
        ZyrCastSpeed.Set(player, me.VuveSpeed);
        player.SpawnMotion(me.Movement is { } gait && MotionRules.SpawnWalking(gait.WalkFlag), me.MotionState);
        player.Level = me.Level;
        player.Teleport(ToWorld(me.Position));
        player.SetAngle(me.Angle);
        player.LifeState = me.LifeState;
        if (me.LifeState == DeadState && !player.Dead)
            player.Die(fell: false);
        else if (me.LifeState != DeadState && player.Dead)
            player.Revive();
    }
}
