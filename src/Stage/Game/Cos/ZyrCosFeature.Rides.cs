using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Who rides what. Both may come into sight in any order, and each without the other.
public sealed partial class ZyrCosFeature
{
    const int MaxRiders = 256;

    /// <summary>So many seconds later than its rider a mount may be told of.</summary>
    const double MountLate = 3;

    /// <summary>What each rider sits on.</summary>
    readonly Dictionary<uint, uint> rides = [];
    double mountedAt;

    /// <summary>What the player was to ride, but it didn't come.</summary>
    uint missedMount;

    /// <summary>What the player rides; 0 on foot.</summary>
    public uint RidingUid { get; private set; }
    public bool Riding => RidingUid != 0;

    /// <summary>Shows on the stick whether the player rides; told at once, since he may have come on horseback.</summary>
    public Action<bool>? MountedChanged
    {
        get;
        set
        {
            field = value;
            value?.Invoke(Riding);
        }
    }

    void OnStickTapped()
    {
        if (World.Player is { Gone: false, Dead: false } && !RideButton())
            World.Notice(World.Text("UIIT_MSG_COSPETERR_CANT_USEITEM", "There is no pet to use the item on."));
    }

    /// <summary>Mounts or dismounts; false when there is nothing to ride.</summary>
    public bool RideButton()
    {
        if (Riding)
            World.Send(CosProtocol.Ride(RidingUid, mount: false));
        else if ((Roster.First(CosKind.Horse) ?? Transport) is { } mount)
            World.Send(CosProtocol.Ride(mount.UniqueId, mount: true));
        else
            return false;
        return true;
    }

    /// <summary>While the player rides, his vehicle walks in his place.</summary>
    public Packet WrapMove(Packet packet)
    {
        var isMove = packet.Opcode == MovementProtocol.MoveRequest;
        if (!Riding || !isMove && !KeyWalkProtocol.IsKeyWalk(packet.Opcode))
            return packet;
        // A mount that never came, or has gone without a word, carries nobody, nor does a beast that got its number.
        if (Clock.Real - mountedAt > MountLate && Roster.Get(RidingUid) == null && World.Find(RidingUid) is not { Kind: SpawnKind.Cos })
        {
            var missed = RidingUid;
            SetRide(World.Me?.UniqueId ?? 0, 0);
            missedMount = missed;
            return packet;
        }
        return isMove ? CosProtocol.RideMove(RidingUid, packet) : KeyWalkProtocol.ForVehicle(RidingUid, packet);
    }

    /// <summary>Somebody came into sight on a vehicle.</summary>
    public void OnRiderSeen(uint riderUid, uint vehicleUid) => SetRide(riderUid, vehicleUid);

    void AttachRides()
    {
        On(CosProtocol.RideResponse, OnRide);
        Listen(() => World.Spawned += OnSpawned, () => World.Spawned -= OnSpawned);
        Listen(() => World.Despawned += OnDespawned, () => World.Despawned -= OnDespawned);
        Listen(() => World.TeleportStarted += OnTeleportStarted, () => World.TeleportStarted -= OnTeleportStarted);
        Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
        Keep(World.OnSpawn(SpawnStep.Ride, (rider, record) =>
        {
            if (record.RideUniqueId != 0)
                OnRiderSeen(rider.UniqueId, record.RideUniqueId);
        }));
        Listen(() => World.WrapMove = WrapMove, () => World.WrapMove = null);
        ZyrRider.RideChanged = Redress;
        SeatMe();
        if (World.Joystick is not { } stick)
            return;
        MountedChanged = stick.SetMounted;
        Listen(() => stick.MountTapped = OnStickTapped, () => stick.MountTapped = null);
    }

    void DetachRides()
    {
        ZyrRider.RideChanged = null;
        UnseatAll();
        MountedChanged = null;
    }

    void OnRide(Packet packet)
    {
        var ride = CosProtocol.ReadRideResult(packet);
        if (ride.Success)
            SetRide(ride.RiderUid, ride.Mounted ? ride.CosUid : 0);
        else
        {
            ZyrErrorLog.Refusal("COS ride", ride.ErrorCode);
            World.Notice(CosProtocol.RideRefusal(ride.ErrorCode, key => World.Data?.Names?.Get(key)));
        }
    }

    /// <param name="vehicleUid">0 for on foot.</param>
    void SetRide(uint riderUid, uint vehicleUid)
    {
        if (riderUid == 0)
            return;
        if (riderUid == World.Me?.UniqueId)
        {
            (RidingUid, mountedAt, missedMount) = (vehicleUid, Clock.Real, 0);
            MountedChanged?.Invoke(Riding);
        }
        var rider = World.Find(riderUid);
        if (vehicleUid == 0)
        {
            rides.Remove(riderUid);
            rider?.Owner.Get<ZyrRider>()?.Dismount();
        }
        else if (rides.Count < MaxRiders || rides.ContainsKey(riderUid))
        {
            rides[riderUid] = vehicleUid;
            ZyrRider.Seat(rider, World.Find(vehicleUid), saddle: true);
        }
    }

    void OnSpawned(ZyrEntity entity)
    {
        // On a slow line it comes after all, and for the server he has sat on it all the time.
        if (entity.Kind == SpawnKind.Cos && entity.UniqueId == missedMount)
            SetRide(World.Me?.UniqueId ?? 0, missedMount);
        if (rides.TryGetValue(entity.UniqueId, out var vehicle))
            ZyrRider.Seat(entity, World.Find(vehicle), saddle: true);
        if (entity.Kind != SpawnKind.Cos)
            return;
        // The server may call the player otherwise since it told what he rides.
        foreach (var (rider, ridden) in rides)
            if (ridden == entity.UniqueId)
                ZyrRider.Seat(World.Find(ridden == RidingUid ? World.Me?.UniqueId ?? 0 : rider), entity, saddle: true);
    }

    void OnDespawned(uint uid)
    {
        if (uid != World.Me?.UniqueId)
            rides.Remove(uid);
    }

    /// <summary>All pets are told of anew at the other end, some of them before the player has arrived.</summary>
    void OnTeleportStarted()
    {
        UnseatAll();
        Roster.Clear();
        Window?.Close();
    }

    /// <summary>His bag is another one, too.</summary>
    void OnTeleported()
    {
        SeatMe();
        foreach (var pet in Roster.All)
            LinkScroll(pet);
    }

    /// <summary>He may have come into the world on horseback.</summary>
    void SeatMe()
    {
        if (World.Me is { TransportFlag: 1, TransportUniqueId: not 0 } me)
            SetRide(me.UniqueId, me.TransportUniqueId);
    }

    void UnseatAll()
    {
        foreach (var rider in rides.Keys)
            World.Find(rider)?.Owner.Get<ZyrRider>()?.Unseat();
        rides.Clear();
        (RidingUid, missedMount) = (0, 0);
        MountedChanged?.Invoke(false);
    }

    /// <summary>Riders put their weapons away.</summary>
    void Redress(ZyrEntity rider)
    {
        if (rider.Kind != SpawnKind.Player)
            return;
        ZyrOptimizeCloth.Pick(rider);
        ZyrSkillLooks.Redress(World.Data, rider, quiet: true);
    }
}
