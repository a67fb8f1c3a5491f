namespace ZyrMobile.Net;

/// <summary>Which pets join their owner's fight by themselves.</summary>
public static class CosAssist
{
    /// <summary>The state of a pet that isn't in view.</summary>
    public const MotionBits OutOfView = (MotionBits)uint.MaxValue;

    // The last one only those have that aren't in view.
    const MotionBits Busy = MotionBits.Dead | MotionBits.Attack | MotionBits.Down | (MotionBits)0x20 | MotionBits.Sitting | MotionBits.PickingUp | (MotionBits)0x80000000;

    public static bool Joins(CosInfo pet) => pet is { Kind: CosKind.AttackPet, HasSettings: true, Settings: CosInfo.Attacker };

    /// <summary>Those to send at somebody whom the player attacks.</summary>
    public static List<CosInfo> Senders(IReadOnlyList<CosInfo>? pets, bool isAttack, uint targetUid, bool targetInView, Func<uint, MotionBits> stateOf)
    {
        if (pets == null || targetUid == 0 || !isAttack || !targetInView)
            return [];
        return [.. pets.Where(pet => Joins(pet) && pet.RememberedTarget == 0 && (stateOf(pet.UniqueId) & Busy) == 0).OrderBy(static pet => pet.UniqueId)];
    }

    /// <summary>Whether a pet's fight is over: then it is free for the next.</summary>
    public static bool Forgets(bool petInView, bool targetFound, bool targetIsCharacter, bool targetDead) =>
        petInView && (!targetFound || !targetIsCharacter || targetDead);

    public static MotionBits States(bool dead, bool casting, MotionBits motions) =>
        motions | (dead ? MotionBits.Dead : 0) | (casting ? MotionBits.Attack : 0);
}
