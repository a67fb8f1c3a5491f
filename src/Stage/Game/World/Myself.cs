using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The player's character during one stay: what the server told of it, its figure, and how it is.</summary>
public sealed class Myself
{
    const byte CancellableAction = 1;

    readonly GameData data;

    public Myself(GameData data, MyCharacter me, WorldLine line)
    {
        this.data = data;
        (Character, ShownName, BodyState) = (me, me.Name ?? "", me.BodyState);
        line.Observe(PkRules.State, OnState);
    }

    /// <summary>As the server told it last: a new object after each teleport.</summary>
    public MyCharacter Character { get; private set; }
    public uint UniqueId => Character.UniqueId;

    /// <summary>The same for the whole stay; null until the land is there.</summary>
    public ZyrEntity? Figure { get; set; }

    /// <summary>Me, or what I ride.</summary>
    public ZyrEntity? Mover => Riding ? Figure!.RidingOn : Figure;
    public bool Riding => Figure is { Gone: false, RidingOn.Gone: false };

    public uint Hp { get; private set; }
    public uint Mp { get; private set; }
    public uint MaxHp { get; private set; }
    public uint MaxMp { get; private set; }

    /// <summary>Null until the server tells them; how much health I can have is only known by then.</summary>
    public CharacterStats? Stats { get; private set; }

    /// <summary>What my suit makes of me.</summary>
    public byte JobState { get; private set; } = JobSuitRules.None;
    public bool InJob => JobSuitRules.InJob(JobState);

    /// <summary>The same when my title was told. It changes together with my name: not before the next entry.</summary>
    public byte TitleJobState { get; private set; } = JobSuitRules.None;

    /// <summary>As the job suit lets me be called, which is how the server writes me in chat lines.</summary>
    public string ShownName { get; private set; }

    /// <summary>As the server told it last: raging, untouchable, half seen.</summary>
    public byte BodyState { get; private set; }

    /// <summary>Of my own action, as the server told it last; 0 when none runs.</summary>
    public byte ActionState { get; set; }

    /// <summary>An action runs that the player may end.</summary>
    public bool CanCancel => ActionState == CancellableAction;

    /// <summary>My action can't give way to another one.</summary>
    public bool Busy => ActionState > CancellableAction;

    /// <summary>Health or mana differ.</summary>
    public event Action? VitalsChanged;

    /// <summary>My name, title or job differ.</summary>
    public event Action? PlateChanged;
    public event Action? Died;

    /// <summary>The server has described me anew, in another place.</summary>
    public void Arrive(MyCharacter arrived) => (Character, BodyState, ActionState) = (arrived, arrived.BodyState, 0);

    /// <summary>Takes the job from what I wear, and my name from the job.</summary>
    public void Dress()
    {
        TypeId? suit = null;
        foreach (var (slot, item) in Character.Inventory)
            if (slot == JobSuitRules.SuitSlot && !item.IsEmpty)
            {
                suit = data.GetObject(item.RefItemId)?.Type;
                break;
            }
        JobState = TitleJobState = JobSuitRules.FromSuit(suit);
        ShownName = JobSuitRules.MyName(Character.Name, Character.JobAlias, JobState) ?? Character.Name ?? "";
        PlateChanged?.Invoke();
        if (Figure is not { Gone: false } figure)
            return;
        (figure.JobState, figure.JobLevel, figure.PvpCape) = (JobState, Character.JobLevel, Character.FreePvp);
        figure.Rename(ShownName);
        figure.SetNameText(JobSuitRules.NameLabel(ShownName, JobState));
    }

    public void SetJob(byte job)
    {
        JobState = job;
        PlateChanged?.Invoke();
    }

    public void SetVuveLevel(byte level)
    {
        (Character.VuveLevel, TitleJobState) = (level, JobState);
        PlateChanged?.Invoke();
    }

    public void SetStats(CharacterStats stats)
    {
        Stats = stats;
        (MaxHp, MaxMp) = (stats.MaxHp, stats.MaxMp);
        VitalsChanged?.Invoke();
    }

    public void SetVitals(uint hp, uint mp)
    {
        (Hp, Mp) = (hp, mp);
        (MaxHp, MaxMp) = (Math.Max(MaxHp, hp), Math.Max(MaxMp, mp));
        VitalsChanged?.Invoke();
    }

    void OnState(Packet packet)
    {
        const byte life = 0, body = 4, combat = 8, dead = 2;

        if (!PkRules.TryReadState(packet, out var uid, out var kind, out var value) || uid != UniqueId)
            return;
        if (kind == combat)
            Character.InCombat = value;
        else if (kind == body)
            BodyState = value;
        else if (kind == life && value == dead)
        {
            // Whatever he was at ends with him, also where the server doesn't say so.
            ActionState = 0;
            Died?.Invoke();
        }
    }
}
