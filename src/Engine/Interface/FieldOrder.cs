namespace ZyrMobile.Engine.Interface;

/// <summary>Marks a window: Tab leads round the fields in it.</summary>
public interface IFieldGroup
{
    /// <summary>It asks something that has come over what the player types: whoever answers that with the mouse goes on.</summary>
    bool Interrupts => false;
}

/// <summary>Which field Tab leads to: the next one in the same window, as one reads.</summary>
static class FieldOrder
{
    static readonly List<InputField> fields = [];

    /// <summary>Where there is no other, the same one again, whose line is then ready to be typed anew. Null for a long text alone, and outside windows.</summary>
    public static InputField? Next(InputField from, bool back)
    {
        if (UiInput.HandlerAbove<IFieldGroup>(from.Owner) is not { } window)
            return null;
        fields.Clear();
        window.CollectBelow(fields, inactiveToo: false);
        fields.RemoveAll(field => field != from && (!field.IsUsable || field.IsReadOnly));
        fields.Sort(static (a, b) => Place(a).CompareTo(Place(b)));
        var next = fields[(fields.IndexOf(from) + (back ? fields.Count - 1 : 1)) % fields.Count];
        fields.Clear();
        return next == from && from.IsMultiLine ? null : next;
    }

    // Rows from the top, and in a row from the left.
    static (int Row, float Left) Place(InputField field) => ((UiRect)field.Transform).ScreenArea is var area ? (-(int)area.Center.Y, area.Left) : default;
}
