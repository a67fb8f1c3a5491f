using KestravaSecurityApi;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Icons below the map that the server gives out or sets up: they open pages and windows, or tell the server. One of them
/// joins a party by its number.
/// </summary>
public sealed class ZyrBrenxGuidesFeature : WorldFeature
{
    const uint LineColor = 0xFFDBC99B;

    // A server can't fill the screen with pages.
    static readonly SendThrottle pages = new(WebPageProtocol.GapSeconds);

    readonly HashSet<int> shown = [];
    readonly List<BrenxIconGuides.LinkGuide> links = [];
    ZyrQuickPartyJoinWindow? partyJoin;
    uint myId;
    bool isDressed;
    int asksLeft;
    double askAt;

    WebGuideTables Tables => field ??= ReadTables();

    /// <summary>Asks for the icons whenever the character comes into the world, and some more times until an answer comes.</summary>
    public override void Tick(float deltaTime)
    {
        if (World.Me is not { UniqueId: not 0 } me)
            return;
        if (me.UniqueId != myId)
            (myId, asksLeft, askAt) = (me.UniqueId, 1 + WebGuideProtocol.AskAgainTimes, 0);
        if (asksLeft == 0 || Clock.Real < askAt)
            return;
        asksLeft--;
        askAt = Clock.Real + WebGuideProtocol.AskAgainSeconds;
        World.Send(WebGuideProtocol.AskGuides());
    }

    protected override void Attached()
    {
        // The pages open in the player's own browser, which needs no token of the server.
        On(WebGuideProtocol.Token, static _ => { });
        On(WebGuideProtocol.Web, packet =>
        {
            if (!WebGuideProtocol.TryReadWeb(packet, out var action, out var id) || action != WebGuideProtocol.WebOpen)
                return;
            if (pages.May(Clock.Real))
                OpenWeb(id);
            else
                Log.Warning($"[ZyrMobile] bRenx web: page {id} came too soon after another one and was not opened");
        });
        On(WebGuideProtocol.Guides, OnGuides);
        Observe(WebGuideProtocol.ClientReset, _ =>
        {
            asksLeft = 0;
            World.AlarmGuides?.Remove(AlarmGuideIds.BrenxAutoEquip);
        });
        Listen(() => World.TeleportStarted += MayDressAgain, () => World.TeleportStarted -= MayDressAgain);
        if (World.ClientSettings?.IsOn(QuickPartyJoin.Setting) == true)
        {
            Add(AlarmGuideIds.BrenxQuickPartyJoin, AlarmGuidePictures.BrenxQuickPartyJoin, ToggleQuickJoin);
            Keep(BrenxMenu.RegisterWindow(BrenxMenu.QuickPartyJoinWindow, ToggleQuickJoin));
        }
        BrenxIconGuides.LinkGuidesShown(World.ClientSettings, links);
        foreach (var link in links)
            Add(link.Id, (link.Picture, link.Glow), () =>
            {
                if (BrenxIconGuides.LinkGuideLink(World.ClientSettings, link.Id) is { } address)
                    Device.OpenLink(address);
            });

        void Add(int id, (string Picture, string? Glow) pictures, Action tapped) => Listen(
            () => World.AlarmGuides?.Add(id, pictures.Picture, pictures.Glow, tapped, AlarmGuidePictures.BrenxPeriodMs), () => World.AlarmGuides?.Remove(id));
    }

    protected override void Detached()
    {
        foreach (var id in shown)
            World.AlarmGuides?.Remove(AlarmGuideIds.BrenxDynamicFirst + id);
        shown.Clear();
        World.AlarmGuides?.Remove(AlarmGuideIds.BrenxAutoEquip);
        partyJoin?.Dispose();
        partyJoin = null;
    }

    void OnGuides(Packet packet)
    {
        if (WebGuideProtocol.ReadGuides(packet) is not { } message)
            return;
        switch (message.Type)
        {
            case WebGuideProtocol.GuidesList:
                asksLeft = 0;
                var (picture, glow) = AlarmGuidePictures.BrenxAutoEquip;
                if (message.AutoEquip)
                    World.AlarmGuides?.Add(AlarmGuideIds.BrenxAutoEquip, picture, glow, Dress, AlarmGuidePictures.BrenxPeriodMs);
                foreach (var id in message.Ids)
                    ShowGuide(id);
                break;
            case WebGuideProtocol.GuideShow:
                ShowGuide(message.Ids[0]);
                break;
            case WebGuideProtocol.GuideRemove when shown.Remove(message.Ids[0]):
                World.AlarmGuides?.Remove(AlarmGuideIds.BrenxDynamicFirst + message.Ids[0]);
                break;
        }
    }

    void ShowGuide(int id)
    {
        if (id is < 0 or > WebGuideProtocol.MaxGuideId || shown.Count >= AlarmGuideIds.MaxDynamic && !shown.Contains(id))
            return;
        var row = Tables.Guide(id);
        var (picture, glow) = AlarmGuidePictures.BrenxDynamic;
        if (World.AlarmGuides?.Add(AlarmGuideIds.BrenxDynamicFirst + id, row is { Picture: not "" } ? row.Picture : picture, row is { Glow: not "" } ? row.Glow : glow,
            () => OnGuideClick(id), row?.PeriodMs ?? AlarmGuidePictures.BrenxPeriodMs) == true)
            shown.Add(id);
    }

    void OnGuideClick(int id)
    {
        if (Tables.Guide(id) is not { } row)
        {
            World.SystemLine($"Failed to load dynamic guide with ID: {id}", LineColor);
            return;
        }
        var isNumber = WebGuideProtocol.ReadDigits(row.ActionData, out var number) && number > 0;
        switch (row.ActionType)
        {
            case WebGuideTables.ActionProcedure:
                World.Send(WebGuideProtocol.Click(id));
                break;
            case WebGuideTables.ActionWindow:
                if (isNumber && !BrenxMenu.ToggleWindow(number))
                    Log.Warning($"[ZyrMobile] bRenx guide {id}: the app has no window {number}");
                break;
            case WebGuideTables.ActionWebSite:
                if (BrenxLinks.IsWebLink(row.ActionData, BrenxLinks.MaxWebLink))
                    Device.OpenLink(row.ActionData);
                else if (row.ActionData != "")
                    Log.Warning($"[ZyrMobile] bRenx guide {id}: ActionData is not an http(s) address, not opened");
                break;
            case WebGuideTables.ActionWebInterface:
                if (isNumber)
                    OpenWeb(number);
                break;
            default:
                World.SystemLine($"Unknown dynamic guide action type: {row.ActionType}", LineColor);
                break;
        }
    }

    /// <summary>Opens one of the server's pages in the player's browser.</summary>
    public void OpenWeb(int id)
    {
        if (Tables.Page(id) is { } address)
            Device.OpenLink(address);
        else
            Log.Warning($"[ZyrMobile] bRenx web: Web interface with ID {id} not found.");
    }

    /// <summary>Lets the server put on what it chose for the character, once.</summary>
    void Dress()
    {
        if (isDressed)
            return;
        isDressed = true;
        World.Send(WebGuideProtocol.AutoEquip());
    }

    void MayDressAgain() => isDressed = false;

    void ToggleQuickJoin()
    {
        partyJoin ??= World.Windows() is { } context ? new(context, Join) : null;
        partyJoin?.Toggle();
    }

    /// <returns>False for what is no number of a party.</returns>
    bool Join(string text)
    {
        if (QuickPartyJoin.Number(text) is { } number)
        {
            World.Send(PartyProtocol.MatchJoinRequest(number));
            return true;
        }
        World.SystemLine(BrenxUi.Text(World, "BRENX_UI_QUICK_PARTY_JOIN_INVALID_FORM_NO", "Invalid form number entered!"), LineColor);
        return false;
    }

    static WebGuideTables ReadTables() => ClientFiles.Table("guide tables",
        static () => WebGuideTables.Parse(ClientFiles.ReadMedia(WebGuideTables.WebFile), ClientFiles.ReadMedia(WebGuideTables.GuidesFile)), static () => WebGuideTables.Parse(null, null));
}
