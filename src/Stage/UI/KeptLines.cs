namespace ZyrMobile.Stage.UI;

/// <summary>
/// The lines of a <see cref="PcTextList"/> by the things that they tell of. The list is only written when something
/// differs, and stays scrolled to where it was. Name all things in their order between <see cref="Begin"/> and <see cref="End"/>.
/// </summary>
public sealed class KeptLines<TKey>(PcTextList list) where TKey : notnull
{
    List<(TKey Key, string Text, Vector4 Color)> shown = [], next = [];

    public void Begin() => next.Clear();

    public void Add(TKey key, string text, Vector4 color) => next.Add((key, text.Replace('\n', ' '), color));
    public void Add(TKey key, string text) => Add(key, text, list.DefaultColor);

    public void End()
    {
        if (next.Count == shown.Count && next.SequenceEqual(shown))
            return;
        var top = list.Top;
        list.Clear();
        foreach (var (_, text, color) in next)
            list.AddLine(text, color);
        list.ScrollTo(top);
        (shown, next) = (next, shown);
    }
}
