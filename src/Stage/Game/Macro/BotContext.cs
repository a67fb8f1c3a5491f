namespace ZyrMobile.Stage.Game.Macro;

/// <summary>What all parts of the bot go by: its clock, the world, and what the player has switched on.</summary>
/// <param name="pets">The feature of pets, once it is there.</param>
sealed class BotContext(Func<WorldServices> world, Func<ZyrCosFeature?>? pets)
{
    public WorldServices World => world();
    public ZyrCosFeature? Pets => pets?.Invoke();

    /// <summary>Counts game time in frames of at most a second. A sum of floats would slow down and stop within some hours.</summary>
    public double Clock { get; private set; }
    public float Now => (float)Clock;

    public bool SkillsOn { get; set; }
    public bool HuntOn { get; set; }
    public bool IsRunning => SkillsOn || HuntOn;

    /// <summary>What it hunts by, while the player may be changing the settings.</summary>
    public MacroHuntSettings Hunt { get; set; } = new();

    /// <summary>The player lives; the server may know better than what shows yet.</summary>
    public bool Alive => World.Player is { Gone: false, Dead: false, LifeDead: false };
    public int MyLevel => World.Me?.Level ?? 0;

    public void Pass(float seconds) => Clock += Math.Clamp(seconds, 0, 1);

    public CosInfo? FirstPet(CosKind kind)
    {
        var all = Pets?.Roster.All;
        for (var i = 0; i < all?.Count; i++)
            if (all[i].Kind == kind)
                return all[i];
        return null;
    }
}
