/*
 * Writes the section for the exchange dialog as text, one control to a line with its name, id,
 * class and rectangle. Exchange appends three parts to one StringBuilder: fixed lines, the slots
 * of both sides from AddSlots, and fixed lines again. The order matters, since the uppermost
 * controls come first in a section: frames and the background tile close the text, so they lie
 * beneath the slots.
 */
using System.Text;

namespace ZyrMobile.Practice.Layouts;

/// <summary>Where two players put what they give each other.</summary>
static class TradeLayout
{
    public static string Exchange()
    {
        // The blank line before the closing quotes gives this part its final line break; without
        // it the first slot would be joined to the cancel button's line. Raw text keeps
        // backslashes as they are written, so a doubled one reaches the file doubled.
        var text = new StringBuilder("""
            #section : Create
            [GDR_EXCHANGE_WARNING, 155, CIFStatic, 0, 0, {241, 63, 106, 110}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, "interface\\exchange\\exc_warning.ddj"]
            [GDR_EXCHANGE_STATIC_OTHERMONEY, 22, CIFStatic, 0, 0, {49, 144, 174, 18}, {0, 0, 6, 0}, 0, "", 2, 1, 0, 255, 255, 255, 255, ""]
            [GDR_EXCHANGE_STATIC_MYMONEY, 23, CIFStatic, 0, 0, {49, 288, 174, 18}, {0, 0, 6, 0}, 0, "", 2, 1, 0, 255, 255, 255, 255, ""]
            [GDR_EXCHANGE_BUTTON_MONEYBTN, 15, CIFButton, 0, 0, {22, 285, 24, 24}, {0, 0, 0, 0}, 0, "", 1, 1, 0, 255, 254, 251, 216, "icon\\mini_gold_icon.ddj"]
            [GDR_EXCHANGE_USER_NAME, 31, CIFStatic, 0, 0, {244, 48, 100, 16}, {0, 0, 0, 0}, 0, "UIIT_STT_EXCHANGE", 1, 1, 0, 255, 254, 251, 216, ""]
            [GDR_EXCHANGE_USER_VISUAL_EFFECT, 32, CIFStatic, 0, 0, {244, 66, 100, 104}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, "interface\exchange\exc_warning.ddj"]
            [GDR_EXCHANGE_USER_VISUAL_TOOLTIP, 33, CIFButton, 0, 0, {244, 66, 100, 104}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, ""]
            [GDR_EXCHANGE_PARTNER, 150, CIFStatic, 0, 0, {244, 66, 100, 104}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, ""]
            [GDR_EXCHANGE_ME, 250, CIFStatic, 0, 0, {244, 210, 100, 104}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, ""]
            [GDR_EXCHANGE_PARTNER_FRAME, 151, CIFFrame, 0, 0, {244, 66, 100, 104}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, "interface\\ifcommon\\com_blacksquare_"]
            [GDR_EXCHANGE_MY_FRAME, 251, CIFFrame, 0, 0, {244, 210, 100, 104}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, "interface\\ifcommon\\com_blacksquare_"]
            [GDR_EXCHANGE_TEXT_BOX, 303, CIFTextBox, 0, 0, {14, 342, 337, 87}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, ""]
            [GDR_EXCHANGE_TEXT_FRAME, 302, CIFFrame, 0, 0, {9, 336, 347, 98}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, "interface\\frame\\frame_msg_"]
            [GDR_EXCHANGE_BUTTON_EXCHANGE, 11, CIFButton, 0, 0, {98, 444, 76, 24}, {0, 0, 0, 0}, 0, "UIIT_CTL_CONFIRM", 1, 1, 0, 255, 254, 251, 216, "interface\\ifcommon\\com_button.ddj"]
            [GDR_EXCHANGE_BUTTON_CANCEL, 12, CIFButton, 0, 0, {190, 444, 76, 24}, {0, 0, 0, 0}, 0, "UIIT_CTL_CANCEL", 1, 1, 0, 255, 254, 251, 216, "interface\\ifcommon\\com_button.ddj"]

            """);
        // The upper half is the other player's, the lower one the player's own. Each top must keep
        // its two lines of slots within that side's subframe: 72 to 140 lies in 38 to 179, and 215
        // to 283 in 182 to 323.
        AddSlots("OTHER", 100, 72);
        AddSlots("MY", 200, 215);
        // These lines need no break before them, because each slot's line ends with its own.
        text.Append("""
            [GDR_EXCHANGE_OTHERMONEY_FRAME, 20, CIFFrame, 0, 0, {47, 143, 180, 20}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, "interface\\ifcommon\\com_blacksquare_"]
            [GDR_EXCHANGE_MYMONEY_FRAME, 21, CIFFrame, 0, 0, {47, 287, 180, 20}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, "interface\\ifcommon\\com_blacksquare_"]
            [GDR_EXCHANGE_GOLD, 24, CIFStatic, 0, 0, {22, 141, 24, 24}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, "icon\\mini_gold_icon.ddj"]
            [GDR_EXCHANGE_OTHER_SUBFRAME, 14, CIFSubFrame, 0, 0, {9, 38, 346, 141}, {0, 0, 0, 0}, 0, "", 1, 0, 0, 255, 254, 251, 216, "interface\\inventory\\int_window_"]
            [GDR_EXCHANGE_MY_SUBFRAME, 13, CIFSubFrame, 0, 0, {9, 182, 346, 141}, {0, 0, 0, 0}, 0, "", 1, 0, 0, 255, 254, 251, 216, "interface\\inventory\\int_window_"]
            [GDR_EXCHANGE_BG, 30, CIFNormalTile, 0, 0, {30, 58, 305, 394}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 255, 255, 255, "interface\\ifcommon\\bg_tile\\com_bg_tile_b.ddj"]
            """);
        return text.ToString();

        // Appends 24 lines to the text of the enclosing method: twelve slots, then twelve grounds
        // with the slot picture at the same places. Grounds come second so that they lie under the
        // slots.
        void AddSlots(string whose, int firstId, int top)
        {
            // Grounds have the ids of their slots plus 1000: the other side has 100 to 111 and
            // 1100 to 1111, the own side 200 to 211 and 1200 to 1211. More than 50 slots a side
            // would run into the fixed ids 150 and 250.
            const int Slots = 12, Columns = 6, Pitch = 36, Left = 21, GroundsFrom = 1000;
            foreach (var (name, shift, picture) in new[] { ("SLOT", 0, ""), ("GROUND", GroundsFrom, @"interface\\inventory\\slot.ddj") })
                for (var i = 0; i < Slots; i++)
                    text.Append($"[GDR_EXCHANGE_{whose}_{name}_{i}, {firstId + shift + i}, CIFStatic, 0, 0, {{{i % Columns * Pitch + Left}, {i / Columns * Pitch + top}, 32, 32}}, {{0, 0, 0, 0}}, 0, \"\", 0, 0, 0, 255, 255, 255, 255, \"{picture}\"]\n");
        }
    }
}
