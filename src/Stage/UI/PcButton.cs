namespace ZyrMobile.Stage.UI;

/// <summary>A button whose caption turns white while it can't be used.</summary>
public sealed class PcButton : Button
{
    Label? label;
    Vector4 enabledColor = Vector4.One;
    bool whitened;

    public void Whiten(bool disabled)
    {
        if (disabled == whitened)
            return;
        label ??= Owner.GetBelow<Label>(inactiveToo: true);
        if (label is not { Gone: false })
            return;
        if (disabled)
            enabledColor = label.Color;
        label.Color = disabled ? Vector4.One : enabledColor;
        whitened = disabled;
    }

    protected override void ShowState(ControlState state, bool atOnce)
    {
        Whiten(state == ControlState.Disabled);
        base.ShowState(state, atOnce);
    }
}
