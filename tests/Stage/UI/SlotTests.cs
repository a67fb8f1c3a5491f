/*
 * Checks item slots and cool-down displays by listing the names of their enabled pictures, in
 * child order, as one string. A slot changes in two ways: at once, through Set and its properties,
 * or over time, through PcSlotAnimation while the stage runs frames. The pictures are plain 32 by
 * 32 squares, shared by the tests under the paths the code asks for. PcSlot.CursorTap is static,
 * so the test that sets it must also clear it.
 */
namespace ZyrMobile.Tests.Stage.UI;

[Collection("engine")]
public sealed class SlotTests
{
    static readonly Dictionary<string, byte[]> pictures = new[]
        {
            @"icon\sword.ddj", @"icon\icon_item_warning.ddj", @"icon\icon_mall_repair.ddj", @"interface\pet\pt_block.ddj", @"interface\skill\skill_delay.ddj",
            "empty.ddj", @"interface\ifcommon\com_item_select.ddj", @"interface\alchemy\alcm_cha_07.ddj",
        }
        .Concat(Enumerable.Range(0, 10).SelectMany(static i => (string[])[$@"interface\item_number\item_number_{i}.ddj", $@"effect\icon\cool_time_{i}.ddj"]))
        .ToDictionary(static path => path, static _ => KitStage.Picture(32, 32));

    [Fact]
    public void ASlotShowsWhatItsItemIsIn()
    {
        using var stage = new KitStage(pictures: pictures);
        var slot = new PcSlot(stage.Place("slot", 100, 100, 32, 32), 3, "empty.ddj", 1, null);
        Assert.Equal("Empty", Shown(slot));
        // What is dragged and cools down later must be there for the window that makes the slot.
        Assert.NotNull(slot.Rect.Owner.Find("Icon")?.Get<Picture>());
        // The remainder is 57920, which fits the ushort stack and gives the five digits expected
        // below.
        slot.Set(Item(stack: 123456 % 65536), showCount: true);
        slot.Selected = true;
        slot.Mark = ItemSlotMark.Warning;
        Assert.Equal("Icon Mark Digit Digit Digit Digit Digit Degree Select Select", Shown(slot));
        slot.Blocked = true;
        // The block hides the icon, mark, digits and badge, but the selection stays visible.
        Assert.Equal("Select Select Block", Shown(slot));
        slot.Blocked = false;
        slot.BadgeLock = static _ => true;
        slot.Set(slot.Item, showCount: false, showBadge: true);
        // The slot remembers the answer it got for this item, so the new function changes nothing
        // yet and the badge stays away. ResetBadgeLocks makes it ask again, and it accepts gaps in
        // the list.
        slot.BadgeLock = static _ => false;
        slot.Set(slot.Item, showCount: false, showBadge: true);
        Assert.Equal("Icon Mark Select Select", Shown(slot));
        PcSlot.ResetBadgeLocks([null, slot]);
        slot.Set(slot.Item, showCount: false, showBadge: true);
        Assert.Equal("Icon Mark Degree Select Select", Shown(slot));
        // Without an item the mark goes too, though it was never reset; the selection belongs to
        // the slot and remains.
        slot.Set(null, showCount: true);
        Assert.Equal("Empty Select Select", Shown(slot));
    }

    [Fact]
    public void OnlyWhatMovesCostsFrames()
    {
        using var stage = new KitStage(pictures: pictures);
        var slot = new PcSlot(stage.Place("slot", 100, 100, 32, 32), 3, null, 1, null);
        slot.Set(Item(), showCount: false);
        // A slot at rest has no animation component; Play brings it in.
        Assert.Null(slot.Rect.Owner.Get<PcSlotAnimation>());
        slot.Play(ItemSlotEffect.Repair);
        stage.Wait(0.5f);
        Assert.Equal("Icon Repair", Shown(slot));
        var repair = slot.Rect.Owner.Find("Repair")!.Get<Picture>()!;
        // Turns the part back into a cell number on a sheet of 8 columns and 4 rows: X * 8 is the
        // column, and (1 - Top) * 4 rows * 8 cells is what lies above. Half a second in, that is
        // cell 9 or 10.
        Assert.InRange(repair.Part.X * 8 + (1 - repair.Part.Top) * 32, 9, 10);
        stage.Wait(0.6f);
        // When the effect ends, the component stays on the slot but is switched off, so it costs
        // no more frames.
        Assert.Equal(("Icon", false), (Shown(slot), slot.Rect.Owner.Get<PcSlotAnimation>()!.IsEnabled));

        var left = 0f;
        slot.Cooldown = _ => left;
        stage.Frames();
        // The slot polls its function, so changing the captured variable is enough to bring up the
        // sweep without another Set.
        left = 0.5f;
        stage.Wait(0.2f);
        Assert.Equal("Icon Cooldown", Shown(slot));
        Assert.Equal(PcSlotAnimation.Cell(119, 16, 16), slot.Rect.Owner.Find("Cooldown")!.Get<Picture>()!.Part);
        slot.Cooldown = static _ => throw new InvalidOperationException("practice");
        stage.Frames(2);
        // A function that throws is dropped and its picture hidden, instead of failing again in
        // every frame.
        Assert.Equal(("Icon", null), (Shown(slot), slot.Cooldown));
    }

    [Fact]
    public void ATapMayGoToACursorThatPicks()
    {
        using var stage = new KitStage();
        var heard = new List<string>();
        _ = new PcSlot(stage.Place("slot", 100, 100, 32, 32), 3, null, 1, slot => heard.Add($"slot {slot.Slot}"));
        stage.Tap(110, 110);
        // The first tap found no cursor function and reached the slot. This one answers true, as
        // one entry has been heard, so the second tap is used up before the slot hears of it.
        PcSlot.CursorTap = _ => heard.Count > 0;
        stage.Tap(110, 110);
        PcSlot.CursorTap = null;
        Assert.Equal(["slot 3"], heard);
    }

    [Fact]
    public void CoolDownsCountInTheirUnit()
    {
        using var stage = new KitStage(pictures: pictures);
        var icon = stage.Place("icon", 100, 100, 64, 64);
        var cool = PcCoolTime.Over(icon, CoolTimeLook.Pc)!;
        cool.Show(0.5f, 59_999);
        Assert.Equal("CoolSweep CoolDigit@-16,12 CoolDigit@0,12", Shown());
        cool.Look = CoolTimeLook.Dark;
        // A new look clears the old pictures, and nothing is drawn until the next Show.
        Assert.Equal("", Shown());
        cool.Show(0.5f, 500);
        Assert.StartsWith("CoolShade CoolDigit@", Shown());
        // The shade covers the share that is left: 0.5 of the 64 high icon is 32.
        Assert.Equal(32, stage.Canvas.Owner.Find("CoolShade")!.Get<Picture>()!.Rect.Size.Y);
        // With no time left the display goes, even though the share still says one half.
        cool.Show(0.5f, 0);
        Assert.Equal("", Shown());

        string Shown() => string.Join(" ", stage.Canvas.Owner.Find("CoolTime")!.Children.Select(static child => child.Get<Picture>()!)
            .Where(static picture => picture.IsEnabled)
            .Select(static picture => picture.Owner.Name + (picture.Owner.Name == "CoolDigit" ? $"@{picture.Rect.AnchoredPosition.X},{picture.Rect.AnchoredPosition.Y}" : "")));
    }

    /// <summary>
    /// Children that have no picture or a disabled one are left out, so hidden parts do not appear
    /// in the string.
    /// </summary>
    static string Shown(PcSlot slot) =>
        string.Join(" ", slot.Rect.Owner.Children.Where(static child => child.Get<Picture>() is { IsEnabled: true }).Select(static child => child.Name));

    static ZyrItem Item(int stack = 1) => new()
    {
        RefItemId = 1, Stack = (ushort)stack,
        Ref = new() { IconPath = "sword.ddj", Type = new(0, 0, 3, 3, 11, 1), Item = new() { ItemClass = 7, MaxStack = 1000 } },
    };
}
