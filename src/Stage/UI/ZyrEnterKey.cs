namespace ZyrMobile.Stage.UI;

/// <summary>What the Enter key does while a box is open, and the Back key if the box answers it.</summary>
public sealed class ZyrEnterKey : OpenWindow
{
    public Action? Enter { get; set; }
    public Action? Back { get; set; }

    public static ZyrEnterKey? On(SceneObject? owner) => owner == null ? null : owner.Get<ZyrEnterKey>() ?? owner.Add<ZyrEnterKey>();

    protected internal override bool WantsEnter => Enter != null;

    protected internal override bool TakeEnter() => Ran(Enter);
    protected internal override bool TakeEscape() => Ran(Back);

    protected override void Destroyed() => Enter = Back = null;

    static bool Ran(Action? action)
    {
        action?.Invoke();
        return action != null;
    }
}
