using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The choice of what a party is for. Whoever wears a job suit has but one.</summary>
static class PartyPurposes
{
    const byte Trader = 1, Thief = 2, Hunter = 3;

    public static PartyRadio Make(PcWindow window, PartyContext party, float scale) => new(window["GDR_PARTYMATCH_REGISTER_OBJECT_RBTN"],
        [.. Enumerable.Range(0, PartyMatchEntry.PurposeThief + 1).Select(party.PurposeName)], 0, 0, 66, across: true, 22, 50, centred: false, scale);

    /// <summary>Offers what the player's job allows; a choice that it doesn't allow becomes one that it does.</summary>
    public static void Offer(PartyRadio purposes, byte jobState)
    {
        for (var i = 0; i < purposes.Count; i++)
            purposes.SetEnabled(i, IsAllowed(i, jobState));
        if (!IsAllowed(purposes.Selected, jobState))
            purposes.Select(FirstAllowed(jobState));
    }

    public static int FirstAllowed(byte jobState) => jobState switch
    {
        Trader or Hunter => PartyMatchEntry.PurposeTrader,
        Thief => PartyMatchEntry.PurposeThief,
        _ => PartyMatchEntry.PurposeHunting,
    };

    static bool IsAllowed(int purpose, byte jobState) =>
        FirstAllowed(jobState) is var first && (first == PartyMatchEntry.PurposeHunting ? purpose <= PartyMatchEntry.PurposeQuest : purpose == first);
}

public sealed partial class PartyContext
{
    public string PurposeName(int purpose) => purpose switch
    {
        PartyMatchEntry.PurposeHunting => Text("UIIT_CTL_PARTYMATCH_PSEARCH_OBJECTCOMBAT", "Hunting"),
        PartyMatchEntry.PurposeQuest => Text("UIIT_STT_QUEST", "Quest"),
        PartyMatchEntry.PurposeTrader => Text("UIIT_CTL_PARTYMATCH_PSEARCH_FIND_OBJECTTRADER", "Trade Union"),
        PartyMatchEntry.PurposeThief => Text("UIIT_CTL_PARTYMATCH_PSEARCH_FIND_OBJECTTHIEF", "Thief Union"),
        _ => "",
    };
}
