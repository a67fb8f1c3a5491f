using System.Globalization;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Lets the player point out a place on the large map to his party or guild, and shows what others point to.</summary>
public sealed class ZyrWorldMapPingFeature(Func<ZyrWorldMapFeature?> map) : WorldFeature, ZyrWorldMapWindow.IOverlay
{
    const string Dir = @"interface\worldmap\";
    const string SignDdj = Dir + "wmap_sign_location.ddj", SignMemberDdj = Dir + "wmap_member_sign_location.ddj", SignGuildDdj = Dir + "wmap_guild_sign_location.ddj";
    const int ButtonSize = 36;
    const uint LineColor = 0xFFDBC99B;

    /// <summary>The button shows what its next press does; by the tool's mode.</summary>
    static readonly string[] buttonPictures = [Dir + "wmap_button_location.ddj", Dir + "wmap_button_guild_location.ddj", Dir + "wmap_button_cancel_location.ddj"];

    readonly WorldMapPingTool tool = new();
    readonly List<Picture> signs = new(8);
    (ClientSettings? From, WorldMapPingSettings Settings) read = (null, WorldMapPingSettings.Defaults);
    UiRect? drawnOn;
    Button? button;
    (int X, int Y) buttonAt;

    public WorldMapPingBook Book { get; } = new();

    public WorldMapPingSettings Settings
    {
        get
        {
            if (read.From != World.ClientSettings)
                read = (World.ClientSettings, WorldMapPingSettings.From(World.ClientSettings));
            return read.Settings;
        }
    }

    /// <summary>Bits such as <see cref="WorldMapPingProtocol.MayParty"/>.</summary>
    public byte Allowed => WorldMapPingProtocol.Allowed(
        World.Models.Party is { Exists: true }, World.Models.Party is { Exists: true } mine && mine.LeaderId == mine.MyMemberId, Settings.AllowMembers,
        World.Models.Guild is { Exists: true } members && members.Find(World.Me?.Name) is { SiegePosition: GuildProtocol.PositionCommander });

    public void Render(ZyrWorldMapWindow map, UiRect layer)
    {
        // Signs go with the layer that they stand on.
        if (drawnOn != layer)
        {
            drawnOn = layer;
            signs.Clear();
        }
        var settings = Settings;
        var isField = settings.AnyFunction && map.Mode is WorldMapMode.World or WorldMapMode.Local;
        PlaceButton(map, isField && Allowed != 0);
        var now = Clock.Real;
        Book.Prune(now, settings.TimeoutMs);
        var used = 0;
        for (var i = 0; isField && i < Book.Pings.Count; i++)
            if (Book.Pings[i] is var kept && PictureOf(kept, settings) is { } picture && map.FieldPixel(kept.Ping.Region, kept.Ping.X, kept.Ping.Z, out var x, out var y))
                Show(map, layer, used++, picture, x, y, WorldMapPingProtocol.Frame((now - kept.Made) * 1000));
        for (var i = used; i < signs.Count; i++)
            signs[i].Owner.ActiveSelf = false;
    }

    public void Closed(ZyrWorldMapWindow map) => Disarm();

    protected override void Attached()
    {
        On(WorldMapPingProtocol.PingOpcode, packet =>
        {
            if (WorldMapPingProtocol.TryRead(packet, out var ping))
                Book.Add(ping, World.Me?.Name, Clock.Real);
        });
        if (map() is not { } shown)
            return;
        Keep(shown.AddOverlay(this));
        Listen(() => shown.FieldTapped = OnTapped, () => shown.FieldTapped = null);
    }

    protected override void Detached()
    {
        if (button.Lives())
            button.Owner.Destroy();
        (button, drawnOn) = (null, null);
        signs.Clear();
        tool.Disarm();
        Book.Clear();
    }

    static Texture? PictureOf(in WorldMapPingBook.Kept kept, in WorldMapPingSettings settings) => kept.Ping.Type switch
    {
        WorldMapPingProtocol.TypeGuild when settings.Guild => ZyrUiTextures.Get(SignGuildDdj) ?? ZyrUiTextures.Get(SignDdj),
        WorldMapPingProtocol.TypeParty when settings.Party => (kept.Mine ? null : ZyrUiTextures.Get(SignMemberDdj)) ?? ZyrUiTextures.Get(SignDdj),
        _ => null,
    };

    void Show(ZyrWorldMapWindow map, UiRect layer, int index, Texture picture, float x, float y, int frame)
    {
        const float width = 1f / WorldMapPingProtocol.SignFrames;

        if (index == signs.Count)
            signs.Add(ZyrUi.Rect(layer, "Ping").Owner.Add<Picture>(static made => made.TakesTouches = false));
        var sign = signs[index];
        (sign.Texture, sign.Part) = (picture, new(frame * width, 0, width, 1));
        map.PlaceCentred(sign.Rect, x, y, WorldMapPingProtocol.SignSize, WorldMapPingProtocol.SignSize);
        sign.Owner.ActiveSelf = true;
    }

    void PlaceButton(ZyrWorldMapWindow map, bool isShown)
    {
        if (!isShown)
            Disarm();
        if (!button.Lives())
        {
            if (!isShown || map.Root == null)
                return;
            button = PcLayoutBuilder.PictureButton(map.Root, "Ping", null, 0, 0, ButtonSize, ButtonSize, map.Scale);
            button.Clicked += Press;
            buttonAt = default;
            ShowMode();
        }
        button.Owner.ActiveSelf = isShown;
        var at = WorldMapPingProtocol.ButtonPlace(map.WindowWidth, map.Mode == WorldMapMode.World, map.MapId);
        if (!isShown || at == buttonAt)
            return;
        buttonAt = at;
        PcLayoutBuilder.Move((UiRect)button.Transform, at.X, at.Y, ButtonSize, ButtonSize, map.Scale);
        button.Owner.Index = int.MaxValue;
    }

    void Press()
    {
        if (!tool.Press(Allowed, Settings))
            return;
        ShowMode();
        if (tool.Armed)
            World.SystemLine(tool.Mode == WorldMapPingProtocol.TypeParty ? WorldMapPingProtocol.TextParty : WorldMapPingProtocol.TextGuild, LineColor);
    }

    /// <summary>The server decides about pings that come too early: the player only hears that he should wait.</summary>
    bool OnTapped(int region, float x, float z)
    {
        var (mode, settings) = (tool.Mode, Settings);
        if (!tool.Tap(region, x, z, settings, out var request))
            return false;
        if (Book.WaitSeconds(mode, Clock.Real, settings.CooldownMs) is > 0 and var seconds)
            World.SystemLine(WorldMapPingProtocol.TextWait.Replace("{0}", seconds.ToString(CultureInfo.InvariantCulture)), LineColor);
        if (request != null)
            World.Send(request);
        ShowMode();
        return true;
    }

    void Disarm()
    {
        if (tool.Disarm())
            ShowMode();
    }

    /// <summary>An armed button looks pressed.</summary>
    void ShowMode()
    {
        if (!button.Lives())
            return;
        PcLayoutBuilder.ChangePicture(button, buttonPictures[tool.Mode], focusStays: false);
        button.StaysPressed = tool.Armed;
    }
}
