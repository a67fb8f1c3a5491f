using ZyrMobile.Engine;

namespace ZyrMobile.Stage.UI;

/// <summary>What the Enter key does while a box is open, and the Back key if the box answers it.</summary>
public sealed class ZyrEnterKey : Component
{
    Action? enter;
    bool isHeld;

    public Action? Enter
    {
        get => enter;
        set
        {
            enter = value;
            Hold(Runs);
        }
    }

    public Action? Back { get; set; }

    public static ZyrEnterKey? On(SceneObject? owner) => owner == null ? null : owner.Get<ZyrEnterKey>() ?? owner.Add<ZyrEnterKey>();

    protected override void Enabled() => Hold(true);
    protected override void Disabled() => Hold(false);
    protected override void Destroyed() => enter = Back = null;

    protected override void LateUpdate()
    {
        if (enter != null && ZyrNumPad.TakeEnter())
            KitEvents.Run(enter, "to answer the Enter key");
        else if (Back != null && ZyrNumPad.TakeBack())
            KitEvents.Run(Back, "to answer the Back key");
    }

    void Hold(bool runs)
    {
        var holds = runs && enter != null;
        if (holds == isHeld)
            return;
        isHeld = holds;
        ZyrNumPad.HoldEnter(holds);
    }
}
