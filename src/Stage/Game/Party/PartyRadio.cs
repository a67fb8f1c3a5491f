using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A choice of several, built where a layout has one control for all of them.</summary>
public sealed class PartyRadio
{
    const int Side = 16, LabelY = 3, LabelHeight = 12;

    readonly List<(PcCheck Check, PcText Label)> options = [];

    /// <param name="across">The options stand side by side, not below each other.</param>
    /// <param name="step">Between two of them, in desktop pixels, as are all places here.</param>
    public PartyRadio(UiRect? control, IReadOnlyList<string> labels, float x, float y, float step, bool across, float labelOffset, float labelWidth, bool centred, float scale)
    {
        if (control?.ParentRect is not { } parent)
            return;
        control.Owner.ActiveSelf = false;
        var area = ZyrUi.Rect(parent, control.Owner.Name + " options");
        area.Hang(new(0, 1), control.AnchoredPosition, control.SizeDelta);
        area.Owner.Index = control.Owner.Index;
        var group = new PcCheckGroup();
        for (var i = 0; i < labels.Count; i++)
        {
            var (at, left, top) = (i, across ? x + step * i : x, across ? y : y + step * i);
            var check = PcCheck.Create(PcLayoutBuilder.Place(area, $"Option {i}", left, top, Side, Side, scale), PartyUi.RadioOff, PartyUi.RadioOn, scale)!;
            check.FitMark();
            check.Group = group;
            check.Changed += on =>
            {
                if (on)
                    Choose(at);
            };
            var align = centred ? Alignment.MiddleCenter : Alignment.MiddleLeft;
            var label = PcLayoutBuilder.AddText(area, labels[i], left + labelOffset, top + LabelY, labelWidth, LabelHeight, align, HudKit.Argb(PartyUi.White), scale);
            label.RichText = false;
            options.Add((check, label));
        }
        Select(0);
    }

    /// <summary>Told the new choice after a tap.</summary>
    public event Action<int>? Changed;

    public int Selected { get; private set; }
    public int Count => options.Count;

    /// <summary>Chooses without telling; an option that can't be chosen is left.</summary>
    public void Select(int index)
    {
        if ((uint)index >= (uint)options.Count || !options[index].Check.Interactable)
            return;
        Selected = index;
        for (var i = 0; i < options.Count; i++)
            options[i].Check.SetWithoutNotify(i == index);
    }

    public void SetEnabled(int index, bool on)
    {
        if ((uint)index >= (uint)options.Count)
            return;
        options[index].Check.Interactable = on;
        options[index].Label.Color = HudKit.Argb(on ? PartyUi.White : PartyUi.GreyColor);
    }

    void Choose(int index)
    {
        if (index == Selected)
            return;
        Select(index);
        Handlers.Run(Changed, index, "after a choice about the party");
    }
}
