namespace ZyrMobile.Practice.Servers;

/// <summary>One direction of a line: what is sent there may arrive later, but overtakes nothing that was sent before.</summary>
/// <param name="lag">Asked each time how long the way takes; none without it.</param>
sealed class OneWay(Func<TimeSpan>? lag)
{
    readonly Queue<Action> onTheWay = [];
    double lastArrives;

    public void Send(Action arrive)
    {
        var way = lag?.Invoke() ?? TimeSpan.Zero;
        if (way == TimeSpan.Zero && onTheWay.Count == 0)
        {
            arrive();
            return;
        }
        lock (onTheWay)
        {
            lastArrives = Math.Max(lastArrives, ServerTime.Seconds + way.TotalSeconds);
            onTheWay.Enqueue(arrive);
            way = TimeSpan.FromSeconds(lastArrives - ServerTime.Seconds);
        }
        ServerTime.After(way, () =>
        {
            lock (onTheWay)
                try
                {
                    onTheWay.Peek()();
                }
                finally
                {
                    onTheWay.Dequeue();
                }
        });
    }
}
