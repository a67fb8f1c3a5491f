namespace ZyrMobile.Stage.UI;

// What tells of an item's state: edges, marks and effects, and how fast they move.
public sealed partial class PcSlot
{
    const string SelectPicture = @"interface\ifcommon\com_item_select.ddj", DisabledPicture = @"icon\icon_disable.ddj",
        ExchangePicture = @"interface\ifcommon\com_item_exchange.ddj", BlockPicture = @"interface\pet\pt_block.ddj";

    static readonly Sheet
        rareEdge = new(Layer.RareEdge, @"icon\item\etc\icon_edge_rare.ddj", 0.04, 32, 8, 4),
        petEdge = new(Layer.PetEdge, @"interface\pet\pt_edge_effect.ddj", 0.05, 9, 9, 1),
        spiritEdge = new(Layer.SpiritEdge, @"icon\item\etc\icon_edge_nasrun.ddj", 0.08, 12, 16, 1),
        warning = new(Layer.Mark, @"icon\icon_item_warning.ddj", 0.08, 17, 8, 4);

    // In the order of the effects' numbers.
    static readonly Sheet[] effects =
    [
        new(Layer.Repair, @"icon\icon_mall_repair.ddj", 0.05, 20, 8, 4, Reach: 20),
        new(Layer.Transgender, @"icon\icon_mall_transgender.ddj", 0.05, 16, 4, 4, Reach: 8),
        new(Layer.Life, @"interface\pet\pt_life_effect.ddj", 0.08, 8, 8, 1),
    ];

    static readonly string[] digitPaths = [.. Enumerable.Range(0, 10).Select(static i => $@"interface\item_number\item_number_{i}.ddj")];
    static readonly string[] badgePaths = [.. Enumerable.Range(0, BestBadge + 1).Select(static i => $@"interface\alchemy\alcm_cha_{i:00}.ddj")];
    static readonly string[] bestPaths = [.. Enumerable.Range(0, 9).Select(static i => $@"interface\inventory\bestslot_{i}.ddj")];

    static string PictureOf(ItemSlotMark mark) => mark switch
    {
        ItemSlotMark.Warning => warning.Path,
        ItemSlotMark.Broken => @"icon\icon_item_broken.ddj",
        _ => DisabledPicture,
    };

    /// <summary>Pictures of an animation in rows and columns.</summary>
    /// <param name="Step">Seconds that one shows.</param>
    /// <param name="Reach">How far it goes beyond the slot, in desktop pixels.</param>
    readonly record struct Sheet(Layer Layer, string Path, double Step, int Frames, int Columns, int Rows, float Reach = 0);
}
