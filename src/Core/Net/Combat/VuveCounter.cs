namespace ZyrMobile.Net;

/// <summary>Berserk points of the player's panel: those that still fly there as orbs don't show yet.</summary>
public sealed class VuveCounter
{
    public byte Shown { get; private set; }

    /// <summary>What the server last said.</summary>
    public byte Target { get; set; }

    /// <summary>Orbs on their way; whoever sends them off adds them.</summary>
    public byte Pending { get; set; }

    public void Load(byte count) => (Target, Shown, Pending) = (count, count, 0);

    public int Show(int count) => Shown = (byte)count;

    /// <returns>The points to show, or -1 when nothing arrived.</returns>
    public int Arrive(int arrived)
    {
        if (arrived < 1)
            return -1;
        Pending = (byte)Math.Max(0, Pending - arrived);
        return Shown = Pending == 0 ? Target : (byte)Math.Min(Shown + arrived, Math.Min(Target, StateProtocol.MaxVuve));
    }
}
