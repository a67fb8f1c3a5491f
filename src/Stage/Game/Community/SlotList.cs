using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Community;

/// <summary>A list whose layout has a fixed number of rows; a scroll bar chooses which things they show.</summary>
sealed class SlotList<T> where T : class
{
    readonly PcScrollBar? scroll;
    readonly float scale;
    int top, count;
    double movedAt = double.NegativeInfinity;

    /// <param name="page">What holds the rows.</param>
    /// <param name="tapped">Gets the thing that the player saw in the tapped row.</param>
    /// <param name="redraw">Called when the list was scrolled.</param>
    public SlotList(UiRect? page, string rowClass, PcScrollBar? scroll, float scale, Action<T>? tapped, Action redraw)
    {
        (this.scroll, this.scale) = (scroll, scale);
        Rows = [.. CommunityUi.ChildrenOfClass(page, rowClass).Select(rect => new Row(rect, row =>
        {
            // A click on its way is for what stood there.
            if ((row.PressedAt < movedAt + ClickGuard.Seconds ? row.Before : row.Thing) is { } meant)
                tapped?.Invoke(meant);
        }))];
        scroll?.ValueChanged += value =>
        {
            (top, movedAt) = (value, double.NegativeInfinity);
            redraw();
        };
    }

    public IReadOnlyList<Row> Rows { get; }

    public void ToTop() => top = count = 0;

    /// <param name="fill">Writes a thing into its row.</param>
    public void Draw(IReadOnlyList<T> things, T? selected, Action<Row, T> fill)
    {
        // What comes or goes moves the others.
        var isMoved = count > 0 && count != things.Count;
        count = things.Count;
        var most = Math.Max(0, count - Rows.Count);
        top = Math.Clamp(top, 0, most);
        scroll?.SetRange(0, most, 1, keepValue: true);
        scroll?.SetValueWithoutNotify(top);
        if (isMoved)
            movedAt = Clock.UnscaledTime;
        for (var i = 0; i < Rows.Count; i++)
        {
            var thing = top + i < things.Count ? things[top + i] : null;
            if (isMoved)
                Rows[i].Before = Rows[i].Thing is { } seen && things.Contains(seen) ? seen : thing;
            Rows[i].Show(thing, thing != null && Equals(thing, selected), scale);
            if (thing != null)
                fill(Rows[i], thing);
        }
    }

    public sealed class Row
    {
        readonly UiRect rect;
        readonly ControlTap tap;
        bool? selectedSeen;

        public Row(UiRect rect, Action<Row> tapped)
        {
            this.rect = rect;
            var touched = ZyrUi.Fill(ZyrUi.Rect(rect, "Touch"));
            touched.Owner.Index = 0;
            touched.Owner.Add<Picture>(static clear => clear.Color = default);
            tap = rect.Owner.Add<ControlTap>();
            tap.Tapped = () => tapped(this);
        }

        public T? Thing { get; private set; }

        /// <summary>What stood here until others came or went last, if it is still there.</summary>
        public T? Before { get; set; }
        public double PressedAt => tap.PressedAt;

        public PcText? Label(int id) => CommunityUi.Label(CommunityUi.Control(rect, id), Alignment.MiddleLeft);
        public UiRect? Part(int id) => CommunityUi.Control(rect, id);

        public void Show(T? thing, bool selected, float scale)
        {
            Thing = thing;
            foreach (var child in rect.Owner.Children)
                if (child.Name.StartsWith('#'))
                    child.ActiveSelf = thing != null;
            if (selectedSeen == selected)
                return;
            selectedSeen = selected;
            CommunityUi.Bar(rect, selected ? CommunityUi.BarSelected : CommunityUi.BarNormal, scale);
        }
    }
}
