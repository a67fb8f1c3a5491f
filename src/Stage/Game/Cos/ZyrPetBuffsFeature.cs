using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Knows how long the skills of the player's own pets last.</summary>
/// <param name="pets">Made later than this feature.</param>
public sealed class ZyrPetBuffsFeature(Func<ZyrCosFeature?> pets) : WorldFeature
{
    readonly Dictionary<uint, PetSkillTimes> times = [];

    /// <summary>Null while none of the pet's skills is timed.</summary>
    public PetSkillTimes? TimesOf(uint pet) => times.GetValueOrDefault(pet);

    protected override void Attached()
    {
        Observe(BuffProtocol.RemainTime, OnTime);
        Observe(CosProtocol.Update, OnUpdate);
        Observe(CosTimedJobs.Ended, OnJobEnded);
        Listen(() => World.TeleportStarted += times.Clear, () => World.TeleportStarted -= times.Clear);
    }

    protected override void Detached() => times.Clear();

    void OnTime(Packet packet)
    {
        if (!PetBuffViewerRules.TryReadSkillTime(packet, out var uid, out var token, out var ms) || pets()?.IsMine(uid) != true)
            return;
        if (!times.TryGetValue(uid, out var its))
            times[uid] = its = new();
        its.Set(World.Buffs?.SkillOfToken(token) ?? 0, ms, Clock.Real);
    }

    // A skill that ends is the pet's first one. A bag that was rented takes none with it.
    void OnJobEnded(Packet packet)
    {
        var (pet, _, key) = CosTimedJobs.ReadEnded(packet);
        if (key != CosTimedJobs.InventoryJob)
            times.GetValueOrDefault(pet)?.RemoveFirst();
    }

    void OnUpdate(Packet packet)
    {
        if (times.Count > 0 && World.Data is { } data && CosProtocol.ReadUpdate(packet, data) is { Type: CosChange.Gone } gone)
            times.Remove(gone.UniqueId);
    }
}
