namespace ZyrMobile.Stage.UI;

/// <summary>Stands on the root of what was built from a layout, for those who add texts to it later.</summary>
sealed class BuiltLayout : Component
{
    /// <summary>Units of a desktop pixel.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>How the layout aligns texts on controls that have none yet.</summary>
    public Dictionary<UiRect, Alignment> Alignments { get; } = [];

    /// <summary>A new, empty text on a control: layouts may use any kind as a place for one.</summary>
    public static PcText AddCaption(UiRect control)
    {
        var layout = control.Owner.GetAbove<BuiltLayout>();
        return PcLayoutBuilder.Caption(control, "", PcLayoutBuilder.FontSize(layout?.Scale ?? 1),
            layout?.Alignments.TryGetValue(control, out var alignment) == true ? alignment : Alignment.MiddleCenter, Vector4.One);
    }
}
