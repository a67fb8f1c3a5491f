using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What I do, and what the server said to it.
public sealed partial class WorldServices
{
    public delegate void VitalsReader(out uint hp, out uint maxHp, out uint mp, out uint maxMp);

    public required Func<Packet, bool>? TrySendPacket { get; set; }
    public required Action<Packet>? SendPacket { get; set; }
    public required Action? LeaveToTitleSource { get; set; }
    public required Action? LeavesSoonSink { get; set; }
    public required Func<uint, bool>? SelectSink { get; set; }
    public required Func<uint, bool>? AttackSink { get; set; }
    public required Func<SkillInfo, bool>? UseSkillSink { get; set; }
    public required Func<uint, bool, bool>? UseSkillByIdSink { get; set; }
    public required Func<SkillInfo, bool>? SkillReadySource { get; set; }
    public required Func<Vector3, bool>? WalkSink { get; set; }
    public required Func<bool>? ActionBusySource { get; set; }
    public required Func<bool>? ActionIdleSink { get; set; }
    public required Func<bool>? ActionGuardedSource { get; set; }
    public required Action? ActionSentSink { get; set; }
    public required Func<float>? SinceActionRefusedSink { get; set; }
    public required Func<float>? SinceMoveRefusedSink { get; set; }
    public required Func<int>? ActionRefusalsSink { get; set; }
    public required Func<ushort>? ActionRefusedErrorSink { get; set; }
    public required VitalsReader? VitalsSink { get; set; }
    public required Func<uint>? MpSource { get; set; }
    public required Action<GmAction>? GmActSink { get; set; }
    public Func<uint, bool>? ItemClaimedByPetSource { get; set; }
    public required Action<int, float, float, string?>? AutoPathSink { get; set; }
    public required Func<IReadOnlyList<(int Region, float X, float Z)>?>? AutoPathRouteSource { get; set; }
    public Func<(int Region, float X, float Z)?>? AutoPathGoalSource { get; set; }
    public required Func<bool>? AutoPathBusySource { get; set; }
    public required Func<bool>? AutoPathCancelledSource { get; set; }

    /// <summary>Sends under the world's rules; false when nothing went out.</summary>
    public bool TrySend(Packet packet) => TrySendPacket?.Invoke(packet) == true;
    public void Send(Packet packet) => SendPacket?.Invoke(packet);

    /// <summary>Ends the world by the player's choice.</summary>
    public void LeaveToTitle() => LeaveToTitleSource?.Invoke();

    /// <summary>The player is on his way out: if the line breaks now, he is not logged in again.</summary>
    public void LeavesSoon() => LeavesSoonSink?.Invoke();

    /// <summary>Asks the server for this target.</summary>
    public bool Select(uint uid) => SelectSink?.Invoke(uid) == true;

    /// <summary>Attacks it if it is my target.</summary>
    public bool Attack(uint uid) => AttackSink?.Invoke(uid) == true;

    /// <summary>Uses a skill under all rules.</summary>
    public bool UseSkill(SkillInfo skill) => UseSkillSink?.Invoke(skill) == true;

    /// <param name="ownedTest">Only a skill that I have.</param>
    public bool UseSkillById(uint skillId, bool ownedTest) => UseSkillByIdSink?.Invoke(skillId, ownedTest) == true;

    /// <summary>Its cool-down is over.</summary>
    public bool SkillReady(SkillInfo skill) => SkillReadySource?.Invoke(skill) ?? true;

    /// <summary>Walks there like a tap on the ground.</summary>
    public bool WalkTo(Vector3 scene) => WalkSink?.Invoke(scene) == true;

    public bool ActionBusy => ActionBusySource?.Invoke() == true;

    /// <summary>No action runs, and no attack awaits its answer.</summary>
    public bool ActionIdle => ActionIdleSink?.Invoke() == true;

    /// <summary>I am busy, or a window refuses actions.</summary>
    public bool ActionGuarded => ActionGuardedSource?.Invoke() == true;

    /// <summary>An action went out: walks wait for a moment.</summary>
    public void ActionSent() => ActionSentSink?.Invoke();

    /// <summary>Seconds; <see cref="float.MaxValue"/> when the server never refused one.</summary>
    public float SinceActionRefused => SinceActionRefusedSink?.Invoke() ?? float.MaxValue;
    public float SinceMoveRefused => SinceMoveRefusedSink?.Invoke() ?? float.MaxValue;
    public int ActionRefusals => ActionRefusalsSink?.Invoke() ?? 0;
    public ushort ActionRefusedError => ActionRefusedErrorSink?.Invoke() ?? 0;

    public void MyVitals(out uint hp, out uint maxHp, out uint mp, out uint maxMp)
    {
        (hp, maxHp, mp, maxMp) = (0, 0, 0, 0);
        VitalsSink?.Invoke(out hp, out maxHp, out mp, out maxMp);
    }

    public uint Mp => MpSource?.Invoke() ?? 0;
    public void GmAct(GmAction action) => GmActSink?.Invoke(action);

    /// <summary>A pet of mine is after this drop.</summary>
    public bool ItemClaimedByPet(uint itemUid) => ItemClaimedByPetSource?.Invoke(itemUid) == true;

    /// <summary>Walks to a place by itself.</summary>
    public void AutoPathTo(int region, float x, float z, string? name = null) => AutoPathSink?.Invoke(region, x, z, name);

    /// <summary>Corners ahead. The list is used again.</summary>
    public IReadOnlyList<(int Region, float X, float Z)> AutoPathRoute => AutoPathRouteSource?.Invoke() ?? [];
    public (int Region, float X, float Z)? AutoPathGoal => AutoPathGoalSource?.Invoke();
    public bool AutoPathBusy => AutoPathBusySource?.Invoke() == true;

    /// <summary>The last such walk was cancelled.</summary>
    public bool AutoPathCancelled => AutoPathCancelledSource?.Invoke() == true;
}
