/*
 * Shows the gateway's servers through a fixed set of rows and holds the chosen one. Fill does all
 * the redrawing: it reads the login anew, finds the selection again, limits the scroll position
 * and gives each row its server. A row passes its taps back to Select or Accept, and the slider
 * moves the first index and then calls Fill. Nothing here asks the gateway, so whoever receives a
 * new list has to call Fill.
 */
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>The gateway's servers, one of which is chosen. A second tap accepts it.</summary>
sealed class ServerList
{
    public const int MaxServerRows = 15;

    /// <summary>So often the gateway is asked for the servers while they show.</summary>
    public const float RefreshSeconds = 5;

    readonly LobbyContext context;
    readonly LobbySlider? slider;
    readonly ServerRow[] rows;
    /// <summary>
    /// Index of the server in the top row; Fill keeps it within the list.
    /// </summary>
    int first;

    public ServerList(UiRect place, LobbySlider? slider, LobbyContext context, float scale)
    {
        (this.context, this.slider) = (context, slider);
        rows = [.. Enumerable.Range(0, MaxServerRows).Select(i => ServerRow.Make(place, i, scale, this))];
        slider?.Changed += place =>
        {
            first = place;
            Fill();
        };
    }

    public Shard? Selected { get; private set; }
    public Action? Accepted { get; set; }

    /// <summary>Selects a server, or without one the server that most would take.</summary>
    public void Select(Shard? shard)
    {
        Selected = shard;
        Fill();
    }

    /// <summary>
    /// Selects before raising Accepted, so that the handler can read Selected. If the server has
    /// left the list meanwhile, Fill has already replaced it with the default.
    /// </summary>
    public void Accept(Shard shard)
    {
        ZyrAudio.PlayUi(LobbySounds.Click);
        Select(shard);
        Accepted?.Invoke();
    }

    /// <summary>Shows the servers as they are now.</summary>
    public void Fill()
    {
        var login = context.Login();
        var shards = login?.Shards?.Shards ?? [];
        // Matched by id, as a refreshed list may hold other objects for the same servers. Without
        // a match, or without a selection, the login's default server is taken, and null without a
        // login.
        Selected = shards.Find(shard => shard.Id == Selected?.Id) ?? login?.DefaultShard();
        // With 20 servers last is 5, so the rows can end on indexes 5 to 19; with 15 or fewer it
        // is 0 and nothing scrolls.
        var last = Math.Max(0, shards.Count - MaxServerRows);
        first = Math.Clamp(first, 0, last);
        slider?.SetRange(0, last, first);
        var (easy, crowded) = (Part("UIO_STT_SERVER_35", LobbyProtocol.EasyPercent), Part("UIO_STT_SERVER_75", LobbyProtocol.CrowdedPercent));
        for (var i = 0; i < rows.Length; i++)
        {
            // Rows past the end get null and hide themselves in Show.
            var shard = first + i < shards.Count ? shards[first + i] : null;
            var key = LobbyProtocol.ShardStatusKey(shard, easy, crowded, out var argb);
            rows[i].Show(shard, context.Text(key, shard is { IsOperating: true } ? "" : "Check"), argb, shard != null && shard.Id == Selected?.Id);
        }
    }

    /// <summary>
    /// The layout's text may override a limit: "35" gives 0.35. Text that isn't a number, or a
    /// number outside 0 to 100 or 0 itself, leaves the given percentage.
    /// </summary>
    double Part(string key, double percent) =>
        (LobbyIntroScript.Number(context.LayoutText(key), out var given) && given is > 0 and <= 100 ? given : percent) / 100;
}

/// <summary>One server of the list.</summary>
sealed class ServerRow : Component, IPointerDown, ITap
{
    const int Width = 204, Height = 20;

    /// <summary>
    /// This and the texts are set by Make's initializer; a row added in another way would lack
    /// them.
    /// </summary>
    ServerList list = null!;
    Shard? shard;
    PcText name = null!, status = null!;
    Picture? selected;

    public static ServerRow Make(UiRect place, int index, float scale, ServerList list)
    {
        var rect = PcLayoutBuilder.Place(place, $"Row {index}", 0, Height * index, Width, Height, scale);
        rect.Owner.Add<Picture>(static clear => clear.Color = default);
        return rect.Owner.Add<ServerRow>(row =>
        {
            row.list = list;
            row.selected = PcLayoutBuilder.AddPicture(rect, "Selected", @"interface\outer\server_select.ddj", 0, 0, Width, Height, scale);
            row.name = LobbyControls.Line(rect, "", Alignment.MiddleLeft, 15, 0, 120, Height, Vector4.One, scale);
            row.status = LobbyControls.Line(rect, "", Alignment.MiddleLeft, 152, 0, 45, Height, Vector4.One, scale);
        });
    }

    public void Show(Shard? shard, string state, uint stateArgb, bool isSelected)
    {
        this.shard = shard;
        Owner.ActiveSelf = shard != null;
        (name.Text, name.Color) = (shard?.Name ?? "", HudKit.Argb(LobbyProtocol.ShardNameArgb(shard)));
        (status.Text, status.Color) = (state, HudKit.Argb(stateArgb));
        selected?.IsEnabled = isSelected;
    }

    /// <summary>
    /// A press alone does nothing; the choice waits for the tap.
    /// </summary>
    public void PointerDown(PointerEvent e) { }

    public void Tap(PointerEvent e)
    {
        if (shard == null)
            return;
        // Only a count of exactly two accepts. The first tap of the pair has already selected the
        // server, and a third would merely select again.
        if (e.TapCount == 2)
            list.Accept(shard);
        else
            list.Select(shard);
    }
}
