/*
 * Makes the features whose windows the world uses itself and keeps them in fields. MakeTalks and
 * MakeTrades need the hud, the message box and the main popup beforehand, and hand each feature a
 * fresh WindowContext. OwnFeatures lists them for attaching, with null for those not made.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Features that are made with the world's windows, since its other parts ask them, too.
public sealed partial class ZyrWorld
{
    /// <summary>
    /// Watch calls it without a null check, so it has to be made before that.
    /// </summary>
    DelaysFeature delays = null!;
    StorageFeature? storages;
    TalkFeature? talks;
    StallFeature? stalls;
    ExchangeFeature? exchanges;
    ChatFeature? chat;

    ZyrSettingsWindow? settingsWindow;
    ZyrInviteBox? inviteBox;

    /// <summary>They attach before all others.</summary>
    IEnumerable<IWorldFeature?> OwnFeatures => [delays, storages, talks, stalls, exchanges, chat];

    WindowContext Windows(Func<Packet, bool>? send = null) => new()
    {
        Root = (UiRect)hud!.Root.Transform, Layouts = ZyrHud.SharedRegistry, Text = GameText, Scale = HudScale, Data = data, Send = send ?? TrySend,
    };

    void MakeTalks()
    {
        var bag = services.MainPopup!;
        settingsWindow = new((UiRect)hud!.Root.Transform);
        storages = new(data, line, models, Windows(), messageBox!, bag, ClientSettings);
        talks = new(data, line, land, people, targeting, my, models, autoPath, Windows(), messageBox!, bag, storages);
    }

    void MakeTrades()
    {
        var bag = services.MainPopup!;
        // Beneath looks up the message box's current box whenever it is asked, not just now.
        inviteBox = new((UiRect)hud!.Root.Transform, ZyrHud.SharedRegistry, GameText, HudScale) { Beneath = () => messageBox?.ShownBox };
        stalls = new(data, line, people, my, models, Windows(), messageBox!, bag, text => hud.Chat?.IsRestricted(text) == true);
        exchanges = new(data, line, people, targeting, my, models, hidden, Windows(), messageBox!, inviteBox, bag);
        // Follows up goods given away: only a slot left empty is reported as used up, while quick
        // slots are adjusted for every item.
        exchanges.GivenAway += (slot, item) =>
        {
            if (models.Inventory.Get(slot) == null)
                sets.OnUsedUp(slot, item, models.Inventory.Get, models.Inventory.BagEnd);
            AutoPotionBrain.MoveQuickSlots(me, models.Inventory, slot, item, toFirstStack: false, Send);
        };
        // Made after stalls, whose window it takes. The three features at the end are passed as
        // lookups, so they may attach later.
        chat = new(data, line, people, my, models, Drafts, hud, stalls.Window, Feature<ZyrCommunityFeature>, Feature<ZyrChatAdvancedFeature>, Feature<ZyrGmConsoleFeature>);
    }

    void DisposeWindows()
    {
        inviteBox?.Dispose();
        messageBox?.Dispose();
    }
}
