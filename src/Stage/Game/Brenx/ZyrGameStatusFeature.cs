using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Has the status box show how long the server itself takes to answer, or hides the box where the server wants none.</summary>
/// <param name="wanted">The player's own choice.</param>
public sealed class ZyrGameStatusFeature(Func<bool>? wanted = null) : WorldFeature
{
    StatusBox? box;
    bool isOn, isRefused, isHidden, hasAsked;
    double askedAt;

    public override void Tick(float deltaTime)
    {
        ShowBox();
        if (!isOn || isHidden || box == null || World is not { Me: not null, Player: not null } || Clock.Real - askedAt <= GameStatusRules.PingEverySeconds)
            return;
        (hasAsked, askedAt) = (true, Clock.Real);
        World.Send(GameStatusRules.Request());
    }

    protected override void Attached()
    {
        On(GameStatusRules.PingAnswer, OnAnswer);
        box = World.HudRoot?.Owner.GetBelow<StatusBox>(inactiveToo: true);
        isOn = BrenxWorldSwitches.Flag(World.ClientSettings, GameStatusRules.Setting, false);
        isRefused = !isOn && World.ClientSettings?.GetString(GameStatusRules.Setting, null) != null;
        (hasAsked, askedAt) = (false, Clock.Real - GameStatusRules.PingEverySeconds + GameStatusRules.FirstPingSeconds);
        box?.UseServerPing(isOn);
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
        var hides = isRefused || wanted?.Invoke() == false;
        if (hides == isHidden || World.InterfaceHidden || box is not { Gone: false })
            return;
        isHidden = hides;
        box.Owner.ActiveSelf = !hides;
    }

    void OnAnswer(Packet packet)
    {
        if (hasAsked)
            box?.ServerPing((int)Math.Min((Clock.Real - askedAt) * 1000, int.MaxValue));
    }
}
