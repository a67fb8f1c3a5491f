using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Lets the player pick the item on which another one is used: the cursor waits for a tap on a slot, then he is asked.</summary>
/// <param name="fakeAnswer">Treats an error code as if the server had refused the use.</param>
/// <param name="systemLine">A system message of a type.</param>
public sealed class ZyrBagTargetPick(
    WindowContext context, Inventory inventory, Action<string, Action<bool>>? ask, Action<ushort>? fakeAnswer, Action<string, byte>? systemLine)
{
    /// <summary>The cursor's mode while it waits.</summary>
    public const int CursorMode = 166;

    bool started;

    /// <summary>Whether the next tap on a slot is for it. The player may also leave the mode by the cursor.</summary>
    public bool Active => started && ZyrCursor.IsMode(CursorMode);

    /// <summary>The bag place of the item that is used.</summary>
    public byte Source { get; private set; }

    public void Begin(byte slot, ZyrItem? item)
    {
        if (item?.Ref == null || slot < InventoryProtocol.FirstBagSlot || ZyrCursor.Current is not { } cursor)
            return;
        (Source, started) = (slot, true);
        cursor.SetMode(CursorMode);
    }

    /// <returns>Whether there was something to end.</returns>
    public bool End()
    {
        var was = Active;
        started = false;
        if (was)
            ZyrCursor.EndAnyMode();
        return was;
    }

    /// <returns>Whether the tap was for it; what can't be a target is tapped in vain.</returns>
    public bool Tapped(PickSlotKind kind, byte index)
    {
        if (!Active)
            return false;
        if (!ItemTargetRules.TakesClick(kind, ItemAt(kind, index)))
            return true;
        var (slot, source, target) = (Source, inventory.Get(Source), ItemAt(kind, index));
        End();
        ask?.Invoke(context.Say("UIIT_MSG_QUESTION_MIRELMALL_ITEM_USE", "Will you use the selected item?"), yes =>
        {
            // Both may have been moved while the question was open.
            if (yes && inventory.Get(slot)?.IsStill(source) == true && ItemAt(kind, index)?.IsStill(target) == true)
                Use(slot, kind, index);
        });
        return true;
    }

    void Use(byte slot, PickSlotKind kind, byte index)
    {
        var source = inventory.Get(slot);
        var begins = ItemTargetRules.AtConfirm(source);
        if (begins == PickSource.Cube)
            context.Send(MagicCubeRules.Activate(slot));
        if (begins != PickSource.Check)
            return;
        var check = ItemTargetRules.Check(source, kind, index, ItemAt(kind, index), id => context.Data?.GetObject(id));
        switch (check.Verdict)
        {
            case PickVerdict.Send:
                context.Send(ItemTargetRules.UseOn(slot, source!.Ref!.Type, kind, index));
                break;
            case PickVerdict.Refused:
                fakeAnswer?.Invoke(check.Code);
                break;
            case PickVerdict.Message:
                systemLine?.Invoke(context.Say(check.Key, check.Key switch
                {
                    ItemTargetRules.WornSpiritKey => "The extension cannot be used on a worn Devil's Spirit.",
                    ItemTargetRules.CantUseKey => "The item cannot be used.",
                    _ => "The item cannot be used on this object.",
                }), SystemLineKind.Game);
                break;
        }
    }

    ZyrItem? ItemAt(PickSlotKind kind, byte index) => kind == PickSlotKind.Avatar ? inventory.Avatar(index) : inventory.Get(index);
}
