using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>What the player gains, and the lines that tell him: experience, skill points and gold.</summary>
public sealed class PlayerGains
{
    readonly GameData data;
    readonly WorldServices services;
    readonly Myself my;
    readonly WorldModels models;
    readonly List<ExpMessages.Line> lines = [];

    public PlayerGains(GameData data, WorldServices services, WorldLine line, Myself my, WorldModels models)
    {
        (this.data, this.services, this.my, this.models) = (data, services, my, models);
        line.On(ExpProtocol.Update, OnExperience);
        line.On(StateProtocol.Points, OnPoints);
    }

    public event Action<ExpGain>? Gained;

    /// <summary>Experience or skill points differ.</summary>
    public event Action? Changed;

    public void Tell(ExpMessages.Line? line)
    {
        if (line is { } told)
            services.SystemLine(told.Text, told.Type);
    }

    void OnExperience(Packet packet)
    {
        var me = my.Character;
        var gain = ExpProtocol.Apply(packet, me, data.Levels);
        Gained?.Invoke(gain);
        services.RaiseExpGained(gain.SourceUid, gain.Exp);
        if (gain.LevelUp)
            me.StatPoints = gain.StatPoints;
        // At the highest level experience waits right below the next one: every kill reaches it.
        if (gain.LevelsGained > 0)
            services.Warn(ExpMessages.LevelUp(me.Level, Text));
        lines.Clear();
        ExpMessages.ExpLines(gain, Text, lines);
        foreach (var line in lines)
            Tell(line);
        Changed?.Invoke();
    }

    void OnPoints(Packet packet)
    {
        const byte gold = 1, skillPoints = 2;

        switch (packet.ReadUInt8())
        {
            case gold:
                var bag = models.Inventory;
                var goldBefore = bag.Gold;
                bag.Gold = packet.ReadUInt64();
                bag.NotifyChanged();
                if (IsToBeTold())
                    Tell(ExpMessages.Gold(goldBefore, bag.Gold, Text));
                break;
            case skillPoints:
                var pointsBefore = my.Character.SkillPoints;
                my.Character.SkillPoints = packet.ReadUInt32();
                Changed?.Invoke();
                if (IsToBeTold())
                    Tell(ExpMessages.SkillPoints(pointsBefore, my.Character.SkillPoints, Text));
                break;
        }

        bool IsToBeTold() => packet.RemainingRead() > 0 && packet.ReadUInt8() != 0;
    }

    string? Text(string key) => data.Names?.Get(key);
}
