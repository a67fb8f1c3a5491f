using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>What the keys do. A tapped row waits for its new key.</summary>
sealed class KeysPage : OptionPage
{
    const string Selected = @"interface\option\opt_key_select.ddj";
    const int None = -1;

    readonly PcCheck? shortcuts, view;
    readonly OptionRows rows;
    int waiting = None;

    public KeysPage(OptionWindow window, UiRect root) : base(window, root)
    {
        var wheel = new PcCheckGroup();
        (shortcuts, view) = (Wheel(110, OptionSet.WheelTurnsPages), Wheel(111, OptionSet.WheelMovesView));
        rows = new(Part(77), "CNIFKeyOptionSlot", Part(20), Fill);
        for (var i = 0; i < rows.Slots.Count; i++)
        {
            var slot = i;
            var button = rows.Slots[i].Owner.Get<Button>() ?? rows.Slots[i].Owner.Add<Button>(static made => made.Transition = Transition.None);
            ZyrUi.Touchable(rows.Slots[i]);
            button.Clicked += () =>
            {
                var action = rows.EntryOf(slot);
                waiting = waiting == action ? None : action;
                Fill();
            };
        }

        PcCheck? Wheel(int id, byte mode)
        {
            var check = Check(Part(id), on =>
            {
                if (on)
                    Edited.WheelMode = mode;
            });
            if (check != null)
                check.Group = wheel;
            return check;
        }
    }

    public bool IsWaiting => waiting != None;

    public void StopWaiting()
    {
        waiting = None;
        Fill();
    }

    /// <summary>Binds the key that was pressed in this frame.</summary>
    /// <returns>Whether one was.</returns>
    public bool TakeKey()
    {
        foreach (var (key, code) in OptionWindow.KeyCodes)
        {
            if (!Input.Pressed(key) || OptionSet.ReservedKeys.Contains(code))
                continue;
            Edited.Bind(waiting, code);
            StopWaiting();
            return true;
        }
        return false;
    }

    public override void Reset()
    {
        waiting = None;
        rows.Reset();
    }

    public override void Copy(OptionSet from, OptionSet to)
    {
        from.Keys.CopyTo(to.Keys, 0);
        to.WheelMode = from.WheelMode;
    }

    public override void Default()
    {
        waiting = None;
        Edited.ResetKeys();
    }

    protected override void Show()
    {
        shortcuts?.SetWithoutNotify(Edited.WheelMode == OptionSet.WheelTurnsPages);
        view?.SetWithoutNotify(Edited.WheelMode != OptionSet.WheelTurnsPages);
        rows.Fit(OptionSet.KeyCount);
        for (var i = 0; i < rows.Slots.Count; i++)
            if (rows.EntryOf(i) is var action && action < OptionSet.KeyCount)
            {
                var box = CommunityUi.Control(rows.Slots[i], 211);
                CommunityUi.SetPicture(box, action == waiting ? Selected : null);
                // The box is a mere place in some layouts.
                if (box != null && CommunityUi.Label(box, Alignment.MiddleCenter) == null)
                    Alchemy.AlchemyUi.Label(box, "", Scale, Alignment.MiddleCenter, Vector4.One);
                Label(box, OptionSet.KeyName(Edited.Keys[action]), Alignment.MiddleCenter);
                Label(CommunityUi.Control(rows.Slots[i], 212), Window.Text(OptionSet.KeyLabels[action]));
            }
    }
}
