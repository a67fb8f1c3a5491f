using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Has the status box show how long the server itself takes to answer, or hides the box where the server wants none.</summary>
/// <param name="wanted">The player's own choice.</param>
public sealed class ZyrGameStatusFeature(Func<bool>? wanted = null) : WorldFeature
{
    StatusBox? box;

    /// <summary>The server's own choice; null where it has none.</summary>
    bool? allowed;
    bool isHidden;

    // On Clock.Real: the last request, and when the next one is due.
    double? askedAt;
    double asksAt;

    public override void Tick(float deltaTime)
    {
        ShowBox();
        if (allowed != true || isHidden || box == null || World is not { Me: not null, Player: not null } || Clock.Real <= asksAt)
            return;
        (askedAt, asksAt) = (Clock.Real, Clock.Real + GameStatusRules.PingEverySeconds);
        World.Send(GameStatusRules.Request());
    }

    protected override void Attached()
    {
        On(GameStatusRules.PingAnswer, OnAnswer);
        box = World.HudRoot?.Owner.GetBelow<StatusBox>(inactiveToo: true);
        allowed = BrenxWorldSwitches.Flag(World.ClientSettings, GameStatusRules.Setting, false) ? true
            : World.ClientSettings?.GetString(GameStatusRules.Setting, null) != null ? false
            : null;
        (askedAt, asksAt) = (null, Clock.Real + GameStatusRules.FirstPingSeconds);
        box?.UseServerPing(allowed == true);
        ShowBox();
    }

    protected override void Detached()
    {
        if (box is not { Gone: false })
            return;
        box.UseServerPing(false);
        if (isHidden)
            box.Owner.ActiveSelf = true;
    }

    void ShowBox()
    {
        // Others hide the whole interface, and bring back what showed before.
        var hides = allowed == false || wanted?.Invoke() == false;
        if (hides == isHidden || World.InterfaceHidden || box is not { Gone: false })
            return;
        isHidden = hides;
        box.Owner.ActiveSelf = !hides;
    }

    void OnAnswer(Packet packet)
    {
        if (askedAt is { } asked)
            box?.ServerPing((int)Math.Min((Clock.Real - asked) * 1000, int.MaxValue));
    }
}
