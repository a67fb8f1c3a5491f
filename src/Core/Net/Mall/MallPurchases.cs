namespace ZyrMobile.Net;

/// <summary>What is being bought: the server is asked for one purchase at a time, and the next ones wait.</summary>
public sealed class MallPurchases
{
    readonly Queue<MallGood> waiting = new();
    ulong points;

    /// <summary>Pieces that the server has still to answer for, 0 for none.</summary>
    public int Dealing { get; set; }

    /// <summary>Lines goods up, each to be bought once.</summary>
    /// <param name="points">Pay for the first ones, as far as they go.</param>
    public void Queue(IEnumerable<MallGood> goods, ulong points)
    {
        waiting.Clear();
        foreach (var good in goods)
            waiting.Enqueue(good);
        this.points = points;
    }

    /// <summary>Whose turn it is, and the points that go into its price.</summary>
    public bool TryNext(out MallGood good, out ulong points)
    {
        points = 0;
        if (!waiting.TryDequeue(out good!))
            return false;
        points = Math.Min(this.points, good.Package.Mirel);
        this.points -= points;
        return true;
    }

    /// <summary>The server answered for so many.</summary>
    public void Answered(int count) => Dealing = Math.Max(0, Dealing - Math.Max(1, count));

    /// <summary>Nothing of what waits is bought any more.</summary>
    public void ForgetWaiting() => waiting.Clear();

    /// <summary>The server or the player refused.</summary>
    public void Drop()
    {
        ForgetWaiting();
        Dealing = 0;
    }
}
