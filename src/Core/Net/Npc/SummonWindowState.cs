namespace ZyrMobile.Net;

/// <summary>Which party member is chosen in the list of those who can be called, and which places of it rest after a call.</summary>
public sealed class SummonWindowState
{
    public const int SummonSlots = 8;

    /// <summary>How long a called member can take to answer, and how long his place rests after the call.</summary>
    public const int SummonAskSeconds = 20;
    public const double SummonCooldownSeconds = 20;

    // A place rests, whoever stands there by then; 0 when it doesn't.
    readonly double[] restsUntil = new double[SummonSlots];

    public List<SummonRow> Rows { get; } = new(SummonSlots);

    /// <summary>−1 for none.</summary>
    public int Picked { get; private set; } = -1;

    /// <summary>The choice is for this list, not an older one.</summary>
    public bool PickShown { get; private set; }
    public bool ButtonEnabled { get; private set; }
    public bool ImpossibleTipShown => HasPicked(SummonRow.Impossible);

    public void SetRows(IReadOnlyList<SummonRow>? rows)
    {
        Rows.Clear();
        Rows.AddRange((rows ?? []).Take(SummonSlots));
        (PickShown, ButtonEnabled) = (false, false);
    }

    public bool HasRow(int index) => (uint)index < (uint)Rows.Count;

    public bool Pick(int index, double now)
    {
        if (!HasRow(index))
            return false;
        (Picked, PickShown) = (index, true);
        ButtonEnabled = MayCall(now);
        return true;
    }

    /// <returns>Whom to call; null when nobody can be called now.</returns>
    public uint? Summon(double now)
    {
        if (!ButtonEnabled || !HasRow(Picked))
            return null;
        ButtonEnabled = false;
        restsUntil[Picked] = now + SummonCooldownSeconds;
        return Rows[Picked].MemberId;
    }

    /// <returns>True when a place can be used again.</returns>
    public bool Tick(double now)
    {
        var ended = false;
        for (var i = 0; i < restsUntil.Length; i++)
        {
            if (restsUntil[i] <= 0 || restsUntil[i] > now)
                continue;
            restsUntil[i] = 0;
            ended = true;
        }
        if (ended)
            ButtonEnabled = MayCall(now);
        return ended;
    }

    bool HasPicked(byte state) => PickShown && HasRow(Picked) && Rows[Picked].State == state;

    bool MayCall(double now) => HasPicked(SummonRow.Possible) && restsUntil[Picked] <= now;
}
