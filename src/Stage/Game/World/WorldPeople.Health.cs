using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// How they are, me included.
public sealed partial class WorldPeople
{
    /// <summary>The server told somebody's health.</summary>
    public event Action<ZyrEntity>? HealthTold;

    void HandleHealth()
    {
        line.On(CombatProtocol.Vitals, packet => OnVitals(CombatProtocol.ReadVitals(packet)));
        line.On(CombatProtocol.Stats, packet =>
        {
            my.SetStats(CombatProtocol.ReadStats(packet));
            services.MainPopup?.Refresh();
        });
    }

    void OnVitals(VitalUpdate update)
    {
        if (update.UniqueId == my.UniqueId)
            my.SetVitals(update.Hp ?? my.Hp, update.Mp ?? my.Mp);
        if (update.Hp is not { } hp || Find(update.UniqueId) is not { } entity)
            return;
        (entity.Hp, entity.ServerHpAt) = (hp, Clock.Time);
        // Structures are built up again without a word about their life.
        if (hp > 0 && entity is { Kind: SpawnKind.Structure, Dead: true })
            entity.Revive();
        HealthTold?.Invoke(entity);
    }
}
