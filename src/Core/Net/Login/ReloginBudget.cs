namespace ZyrMobile.Net;

/// <summary>Stops a session that keeps dropping from being logged in again for ever.</summary>
public sealed class ReloginBudget
{
    readonly List<double> taken = new(ReloginRules.MaxRelogins);

    public int Count => taken.Count;

    /// <param name="now">Seconds.</param>
    public bool TryTake(double now)
    {
        if (double.IsNaN(now))
            return false;
        taken.RemoveAll(at => !(now - at < ReloginRules.BudgetSeconds));
        if (taken.Count == ReloginRules.MaxRelogins)
            return false;
        taken.Add(now);
        return true;
    }

    public void Clear() => taken.Clear();
}
