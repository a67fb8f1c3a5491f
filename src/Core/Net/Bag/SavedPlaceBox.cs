using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The questions about places that the player saved. All measures are desktop pixels.</summary>
public static class SavedPlaceBox
{
    /// <summary>Save or go; then which place is saved, or gone to.</summary>
    public const int Choose = 100, Save = 101, Go = 102;

    /// <summary>What the first question answers.</summary>
    public const int ToSave = 1, ToGo = 2;

    /// <summary>Answers of the return scroll's own question.</summary>
    public const int AnswerParty = 8, AnswerSpots = 9;

    public const int Width = 308, RowStep = 31, ButtonHeight = 24;

    const int ButtonX = 25, FirstY = 76, ButtonWidth = 252, RoomBelow = 41;

    /// <summary>The question's title and its line.</summary>
    public static ((string Key, string Fallback) Title, (string Key, string Fallback) Line) Texts(int box) => box switch
    {
        Choose => (("BRENX_UI_REVERSE_SAVED_LOCATION_CAPTION_TEXT", "User Setting Window"),
            ("BRENX_UI_REVERSE_SAVED_LOCATION_DESC_TEXT", "Setting Location: Register current location...")),
        Save => (("BRENX_UI_REVERSE_SAVED_LOCATION_REGISTER_CAPTION_TEXT", "Location Registration Information Window"),
            ("BRENX_UI_REVERSE_SAVED_LOCATION_REGISTER_DESC_TEXT", "Click the button to save location.")),
        _ => (("BRENX_UI_REVERSE_SAVED_LOCATION_MOVE_CAPTION_TEXT", "Location Movement Information Window"),
            ("BRENX_UI_REVERSE_SAVED_LOCATION_MOVE_DESC_TEXT", "You may move to the saved location on the button.")),
    };

    public static int Height(int rows) => FirstY + RowStep * (rows + 1) + RoomBelow - RowStep;

    /// <param name="regions">The saved places, 0 for a free one.</param>
    public static BoxButton[] Buttons(int box, IReadOnlyList<ushort> regions)
    {
        (string Key, string Fallback)[] rows = box == Choose
            ? [("BRENX_UI_REVERSE_SAVED_LOCATION_BUTTON_SETTING_TEXT", "Setting Location"), ("BRENX_UI_REVERSE_SAVED_LOCATION_BUTTON_MOVEMENT_TEXT", "Movement")]
            : [.. regions.Select(static region => ReverseExtraProtocol.SlotKey(region) is { } key ? (key, key) : ("BRENX_UI_REVERSE_SAVED_LOCATION_EMPTY_SLOT_TEXT", "Empty Slot"))];
        return
        [
            .. rows.Select(static (row, i) => Row(200 + i, i, row.Key, row.Fallback, i + 1)),
            Row(201, rows.Length, "UIO_COMMON_CTL_CANCEL", "Cancel", 0),
        ];
    }

    /// <summary>The scroll's own question, with a row for each further way that it knows.</summary>
    public static BoxButton[] ScrollButtons(byte kind)
    {
        var rows = ReverseReturnBox.Buttons.Where(static button => button.Answer != 0).ToList();
        if ((kind & ReverseExtraProtocol.KindParty) != 0)
            rows.Add(Row(208, rows.Count, "BRENX_UI_REVERSE_MAIN_OPTIONS_BUTTON_PARTY_MEMBER_TEXT", "Move to a party member.", AnswerParty));
        if ((kind & ReverseExtraProtocol.KindSpots) != 0)
            rows.Add(Row(209, rows.Count, "BRENX_UI_REVERSE_MAIN_OPTIONS_BUTTON_SAVED_LOCATION_TEXT", "Move to a saved location.", AnswerSpots));
        return [.. rows, ReverseReturnBox.Buttons.First(static button => button.Answer == 0) with { Y = FirstY + RowStep * rows.Count }];
    }

    static BoxButton Row(int id, int row, string key, string fallback, int answer) =>
        new(id, ButtonX, FirstY + RowStep * row, ButtonWidth, ButtonHeight, key, fallback, ReverseReturnBox.ButtonDdj, answer);
}
