/*
 * Builds a column of rows and link icons beside the bar's menu. Each opening of the menu, and each
 * change of BrenxMenu while it is open, runs Refresh, which gathers what may show and sums it up
 * as a bit mask. Only a new mask, or a column that has gone, leads to Destroy and Build; otherwise
 * the old column stays. If the HUD has no such menu, or its records don't suffice, nothing is
 * hooked up and no column appears.
 */
using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The server's own menu: a column beside the bar's menu, with a row for each window that <see cref="BrenxMenu"/> offers
/// and the icons of the server's web pages.
/// </summary>
public sealed class ZyrBrenxMenuFeature : WorldFeature
{
    const string IconDir = @"interface\underbar\ub_new_icon_";
    /// <summary>
    /// No row sets bit 7, so a mask of real rows and links can't equal -1, which has all bits set.
    /// Rows take the bits from 0 and links those from 8, so more than eight rows would run into the
    /// links.
    /// </summary>
    const int Unbuilt = -1, FirstLinkBit = 8;

    public sealed record RowSpec(string Key, string TextKey, string Fallback, string Icon);

    /// <summary>In the menu's order.</summary>
    public static readonly IReadOnlyList<RowSpec> Rows =
    [
        Row(BrenxMenu.Chest, "CHEST", "Item Chest"),
        Row(BrenxMenu.TitleManager, "TITLE_MANAGER", "Title Manager"),
        Row(BrenxMenu.Achievements, "ACHIEVEMENTS", "Achievements"),
        Row(BrenxMenu.Rankings, "RANKING", "TOP Rankings"),
        Row(BrenxMenu.UniqueHistory, "UNIQUE_HISTORY", "Unique History"),
        Row(BrenxMenu.EventsSchedule, "SCHEDULES", "Events Schedule"),
        new(BrenxMenu.AccountLock, "BRENX_UI_ACCOUNTLOCK_CAPTION_TEXT", "Account Lock", AchievementProtocol.LockedIcon),
    ];

    public static IReadOnlyList<BrenxLinks.MenuButton> Links => BrenxLinks.MenuButtons;

    readonly List<RowSpec> rows = [];
    readonly List<(string Icon, string Address)> links = [];
    ZyrUnderBar.MenuList? menu;
    PcWindow? column;

    // A bit for each row and link that the column has.
    int built = Unbuilt;

    protected override void Attached()
    {
        // The menu may be closed when this attaches, so inactive objects are searched as well.
        menu = World.HudRoot?.Owner.GetBelow<ZyrUnderBar.MenuList>(inactiveToo: true);
        if (menu == null)
            return;
        if (!BrenxMenuLayout.CanBuild(menu.Records))
        {
            Log.Warning("[ZyrMobile] bRenx menu: nifundermenubar.2dt lacks the MENU's records; no column");
            menu = null;
            return;
        }
        Listen(() => menu.Opened += Refresh, () =>
        {
            // The menu belongs to the HUD and may be gone before this feature detaches.
            if (menu.Lives())
                menu.Opened -= Refresh;
        });
        Listen(() => BrenxMenu.Changed += RefreshOpen, () => BrenxMenu.Changed -= RefreshOpen);
    }

    protected override void Detached() => Destroy();

    static RowSpec Row(string key, string name, string fallback) => new(key, $"BRENX_UI_MENU_BUTTON_{name}_TEXT", fallback, $"{IconDir}{key}.ddj");

    void RefreshOpen()
    {
        // A closed menu needs no work now, as its next opening refreshes the column anyway.
        if (menu is { Gone: false, IsOpen: true })
            Refresh();
    }

    void Refresh()
    {
        // Rows 0 and 2 with link 1 give 1 + 4 + 512 = 517.
        var mask = 0;
        rows.Clear();
        links.Clear();
        for (var i = 0; i < Rows.Count; i++)
            if (BrenxMenu.IsShown(Rows[i].Key))
            {
                rows.Add(Rows[i]);
                mask |= 1 << i;
            }
        // A link needs both an address from the server's settings and an icon that can be loaded;
        // otherwise it takes no space and no bit.
        for (var i = 0; i < Links.Count; i++)
            if (BrenxLinks.MenuLink(World.ClientSettings, Links[i].Setting) is { } address && ZyrUiTextures.Get(Links[i].Icon) != null)
            {
                links.Add((Links[i].Icon, address));
                mask |= 1 << (FirstLinkBit + i);
            }
        // An equal mask isn't enough when something should show: the column may have been
        // destroyed along with its parent, and then has to be built again. An empty mask needs no
        // column.
        if (mask == built && (mask == 0 || column is { Root.Owner.Gone: false }))
            return;
        Destroy();
        // Has to follow Destroy, which sets this back to Unbuilt.
        built = mask;
        try
        {
            Build();
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] the server's menu could not be built", failure);
            // Removes a column that was only partly set up and forgets the mask, so the next
            // refresh tries again.
            Destroy();
        }
    }

    void Build()
    {
        if (BrenxMenuLayout.Build(menu!.Records, [.. rows.Select(row => row.Icon)], [.. links.Select(link => link.Icon)]) is not { } controls)
            return;
        column = PcLayoutBuilder.BuildNif((UiRect)menu.Transform, controls, key => World.Text(key, ""), menu.Scale);
        column.Root.Owner.Name = ZyrUnderBar.MenuList.SideColumnName;
        (column.Root.AnchorMin, column.Root.AnchorMax, column.Root.Pivot) = (new(0, 1), new(0, 1), Vector2.One);
        // The column's top right corner hangs on the menu's top left one, and the gap moves it
        // further left: a gap of 4 at scale 2 gives -8.
        column.Root.AnchoredPosition = PcLayoutBuilder.Snap(new(-(BrenxMenuLayout.ColumnGap * menu.Scale), 0));
        for (var i = 0; i < rows.Count; i++)
        {
            // Each button keeps its own row. The callback must not look into the list by index
            // later, because Refresh clears and refills it.
            var (row, name) = (rows[i], $"#{BrenxMenuLayout.FirstRowId + i}");
            column.SetText($"{name}/#{BrenxMenuLayout.LabelId}", BrenxUi.Text(World, row.TextKey, row.Fallback));
            column.Use(name, () =>
            {
                menu.Close();
                BrenxMenu.Open(row.Key);
            });
        }
        for (var i = 0; i < links.Count; i++)
        {
            var address = links[i].Address;
            column.Use($"#{BrenxMenuLayout.FirstLinkId + i}", () => Device.OpenLink(address));
        }
    }

    /// <summary>
    /// May be called with no column, and then only resets the mask.
    /// </summary>
    void Destroy()
    {
        if (column is { Root.Owner.Gone: false })
            column.Root.Owner.Destroy();
        (column, built) = (null, Unbuilt);
    }
}
