namespace ZyrMobile.Stage.UI;

/// <summary>Moves what moves in an item slot; switched off as long as nothing does.</summary>
public sealed class PcSlotAnimation : Component
{
    PcSlot? slot;

    /// <summary>The part of a sheet that a frame stands in, counted in rows from its top left.</summary>
    public static Area Cell(int frame, int columns, int rows) =>
        new(frame % columns / (float)columns, 1 - (frame / columns + 1) / (float)rows, 1f / columns, 1f / rows);

    public void Run(PcSlot? slot)
    {
        this.slot = slot;
        IsEnabled = slot != null;
    }

    protected override void Update()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.UiSlots);
        if (slot == null || !slot.Tick(Clock.UnscaledTime))
            IsEnabled = false;
    }
}
