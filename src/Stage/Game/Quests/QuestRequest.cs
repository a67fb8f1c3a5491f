namespace ZyrMobile.Stage.Game;

/// <summary>A request goes out once, until it is answered or has been waited for long enough.</summary>
sealed class QuestRequest
{
    const double Patience = 5;

    double sentAt = double.NegativeInfinity;

    public bool IsPending => Clock.Real - sentAt <= Patience;

    public void Sent() => sentAt = Clock.Real;
    public void Answered() => sentAt = double.NegativeInfinity;
}
