using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>What the player had before him when his line broke. The same character finds it again.</summary>
/// <param name="Facing">Which way he looked, as packets have it. The server may know another one: in a fight he turns by himself.</param>
/// <param name="Area">The one whose name he has read.</param>
/// <param name="Foe">The monster that he had chosen.</param>
/// <param name="Pet">The animal whose orders he had at hand.</param>
/// <param name="LetterTo">Who was to get a letter that the server hadn't taken yet.</param>
/// <param name="Reward">The quest whose reward he hadn't got yet; 0 for none.</param>
/// <param name="Unregistered">What he was about to sell on the market, and its slot of the bag; 0 for nothing.</param>
/// <param name="IsCalled">He hadn't looked yet which quests his new level opens.</param>
/// <param name="Had">Tells later what became of what the break interrupted.</param>
/// <param name="Seen">The same for the player, who has hardly seen what changed in the last moments.</param>
public sealed record LastStay(string? Character, ChatLog Chat, IReadOnlyList<SystemLine> Messages, IReadOnlyList<uint> QuestsInView,
    CameraView? View, ushort? Facing, string Area, LastWay? Way, (uint Uid, string? Name) Foe, uint Pet, LastSales? Sales, string? LetterTo, uint Reward,
    (byte Slot, uint Item) Unregistered, bool IsCalled, Possessions Had, Possessions Seen, MoveRttMeter Replies);

// The world takes it up, and hands it on.
public sealed partial class ZyrWorld
{
    /// <summary>Seconds that it takes the player to see what has changed.</summary>
    const double Moment = 5;

    /// <summary>Minutes that are worth a warning: fewer have passed before he is in his game again.</summary>
    const int LeastWarned = 3;

    /// <summary>Whoever begins a world gives it that of the one before.</summary>
    public LastStay? LastStay { get; set; }

    /// <summary>For how many minutes the player has to log in himself if the line breaks again; 0 while the game still does that.</summary>
    public int MinutesWithoutRelogin { get; set; }

    /// <summary>What he had before he last did something with his things.</summary>
    (Possessions Had, double At) lastDeal = (null!, double.NegativeInfinity);

    /// <summary>Whoever buys something or takes a quest in the moment in which his line breaks doesn't know that he has it.</summary>
    Possessions Seen => Clock.Real - lastDeal.At < 2 * Moment ? lastDeal.Had : Have;

    void KeepLastDeal(Packet request)
    {
        if (request.Opcode is InventoryProtocol.MoveRequest or QuestProtocol.Talk && Clock.Real - lastDeal.At > Moment && !IsAboutTradeGoods(request))
            lastDeal = (Have, Clock.Real);
    }

    /// <summary>Animals carry those, and what they carry isn't counted: he would read of nothing but the price.</summary>
    static bool IsAboutTradeGoods(Packet request) =>
        request.Opcode == InventoryProtocol.MoveRequest && request.GetBytes() is [SpecialtyTrade.OpBuy or SpecialtyTrade.OpSell, ..];

    Possessions Have => new(me.Level, models.Inventory, Feature<ZyrQuestFeature>()?.Book ?? QuestBook.Of(me));

    /// <summary>Before anything new is said.</summary>
    void ShowLastLines()
    {
        if (LastStay?.Character != me.Name)
            LastStay = null;
        if (LastStay == null)
            return;
        if (LastStay.View is { } view)
            rig!.Look(view);
        hud!.Chat?.GoOn(LastStay.Chat);
        hud.SystemLog?.GoOn(LastStay.Messages);
    }

    void ShowLastQuests()
    {
        if (LastStay == null)
            return;
        walk.Replies = LastStay.Replies;
        Feature<ZyrRegionBannerFeature>()?.Area = LastStay.Area;
        Feature<ZyrQuestFeature>()?.KeepInView(LastStay.QuestsInView);
        if (LastStay.IsCalled)
            Feature<ZyrQuestAlarmFeature>()?.Call();
        Feature<ZyrCosFeature>()?.GoOn(LastStay.Pet);
        if (LastStay.Sales is { } sales)
            Feature<ZyrTradeFeature>()?.GoOn(sales, LastStay.Had, Have);
    }

    /// <summary>Says how what the break interrupted has ended, and that the player may go on. He does, where he was on a way.</summary>
    void GoOnAfterBreak(LastStay last)
    {
        LastStay = null;
        var now = Have;
        if (now.Level > last.Had.Level)
        {
            services.Warn(ExpMessages.LevelUp(now.Level, GameText));
            // The banner is gone soon.
            Say(ExpMessages.LevelUp(now.Level, GameText));
        }
        var quests = Feature<ZyrQuestFeature>();
        var changes = string.Join(", ", now.Since(last.Seen, services.Text("UIIT_STT_GOLD", "Gold")!,
            id => data.DisplayName(data.GetObject(id)), id => quests?.NameOf(id) ?? "", key => quests?.TextOf(key)));
        if (changes != "")
            Say($"Meanwhile: {changes}");
        if (last.LetterTo is { } receiver)
            Say(ZyrCommunityFeature.MayHaveArrived(receiver));
        if (quests?.Find(last.Reward) != null)
            Say($"Your reward still waits for you: {quests.NameOf(last.Reward)}");
        if (last.Unregistered is (var slot, > 0 and var item) && models.Inventory.Get(slot)?.RefItemId == item)
            Say($"Not on sale yet, but still in your bag: {data.DisplayName(data.GetObject(item))}");
        services.SystemLine("You are back.", SystemMessageRules.ColorSystem);
        if (MinutesWithoutRelogin >= LeastWarned)
            Say($"Your line breaks often, but nothing is lost. Should it break again within {MinutesWithoutRelogin} min, the title screen lets you back in.");
        if (last.Way is { } way)
            autoPath.GoOn(way);
        if (targeting.Target == null && people.Find(last.Foe.Uid) is { Dead: false } foe && foe.DisplayName == last.Foe.Name)
            targeting.Select(foe, "he had chosen it before the line broke");

        // The chat has room for a whole sentence.
        void Say(string line) => services.ChatLine(GreetingKind, line, GreetingColor);
    }

    /// <summary>A line that breaks again on the way back leaves what there was before.</summary>
    /// <param name="reason">Stands behind all that he read until then.</param>
    void KeepStay(string reason)
    {
        if (!IsReady || hud is not { Chat: { } chat, SystemLog: { } messages })
            return;
        messages.Add(reason, SystemMessageRules.ColorSystem);
        chat.Lines.ForgetLinks();
        // Whoever hasn't seen the world since the last break was told nothing yet, and still has his way before him.
        var untold = LastStay;
        var foe = targeting.Target is { Kind: SpawnKind.Monster } chosen ? (chosen.UniqueId, chosen.DisplayName) : default;
        LastStay = new(me.Name, chat.Lines, [.. messages.Lines], [.. Feature<ZyrQuestFeature>()?.InView ?? []], rig?.View,
            player.Lives() ? DirectionWord.Of(player.FacingAngle) : null, Feature<ZyrRegionBannerFeature>()?.Area ?? "",
            untold != null ? untold.Way : autoPath.Way, untold?.Foe ?? foe, untold?.Pet ?? Feature<ZyrCosFeature>()?.Roster.SelectedUid ?? 0,
            Feature<ZyrTradeFeature>()?.LastSales, untold != null ? untold.LetterTo : Feature<ZyrCommunityFeature>()?.LetterUnderWay,
            untold?.Reward ?? Feature<ZyrQuestFeature>()?.RewardAhead ?? 0, untold?.Unregistered ?? Feature<ZyrConsignmentFeature>()?.Unregistered ?? default,
            untold?.IsCalled ?? Feature<ZyrQuestAlarmFeature>()?.IsCalling == true,
            untold?.Had ?? Have, untold?.Seen ?? Seen, walk.Replies);
    }
}
