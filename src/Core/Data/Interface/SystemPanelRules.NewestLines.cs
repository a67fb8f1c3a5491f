namespace ZyrMobile.Data;

public static partial class SystemPanelRules
{
    /// <summary>Lines of the newest messages above the weapon sets.</summary>
    public const int CompactLines = 2;

    /// <summary>Sizes and places of the compact block, in HUD units.</summary>
    public static class CompactLayout
    {
        public const float BottomPad = 2, RightInset = 8, GapAboveWeaponRow = 40, GapAboveButtons = 10;

        public const int MaxRowsPerLine = 3;

        /// <summary>Rows look like those of the closed chat.</summary>
        public const float RowHeight = ChatPanelRules.CompactRowHeight, TagWidth = ChatPanelRules.CompactTagWidth,
            TagHeight = ChatPanelRules.CompactTagHeight, TagGap = ChatPanelRules.CompactTagGap;
        public const int TextFont = ChatPanelRules.CompactFont, TagFont = ChatPanelRules.CompactTagFont, TagFontMin = ChatPanelRules.CompactTagFontMin;

        public const float MaxBlockWidth = 440;
        const float MinBlockWidth = 160, DefaultBlockWidth = 240, LeastPitch = 12;

        // Kept free below the top of the screen: the minimap with a row of icons.
        const float AboveBlock = 224;

        /// <summary>As wide as the weapon sets below it, but for low screens, where these are small.</summary>
        public static float BlockWidthOver(float weaponRowLeft) =>
            weaponRowLeft > 0 && float.IsFinite(weaponRowLeft) ? Math.Clamp(weaponRowLeft - RightInset, MinBlockWidth, MaxBlockWidth) : DefaultBlockWidth;

        /// <summary>Distance of wrapped rows, from the measured one.</summary>
        public static float Pitch(float measured) => float.IsFinite(measured) ? Math.Clamp(measured, LeastPitch, RowHeight) : RowHeight;

        public static float EntryHeight(int rows, float pitch) => RowHeight + Pitch(pitch) * (Math.Clamp(rows, 1, MaxRowsPerLine) - 1);

        /// <summary>The width in which a line's text wraps, left of its tag.</summary>
        public static float TextRoom(float rowWidth) => Math.Max(0, rowWidth - TagWidth - TagGap);

        /// <summary>How much of a row takes taps.</summary>
        public static float HitWidth(float textWidth, float rowWidth) =>
            Math.Min(rowWidth, Math.Clamp(textWidth, 0, TextRoom(rowWidth)) + TagWidth + TagGap);

        /// <summary>How high the block may get above its lowest place.</summary>
        public static float Room(float lowest, float screenHeight) => Math.Max(0, screenHeight - AboveBlock - Math.Max(0, lowest));

        /// <summary>
        /// Shares the room out, newest line first: that one always shows, and once a line was cut, no older one does.
        /// </summary>
        /// <param name="wanted">Wrapped rows of each line.</param>
        /// <param name="shown">Gets the rows that each line has.</param>
        /// <returns>The block's height.</returns>
        public static float FitRows(ReadOnlySpan<int> wanted, float pitch, float room, Span<int> shown)
        {
            var height = BottomPad;
            var isCut = false;
            for (var i = 0; i < shown.Length; i++)
            {
                var rows = i < wanted.Length && !isCut ? Math.Clamp(wanted[i], 0, MaxRowsPerLine) : 0;
                var least = i == 0 ? 1 : 0;
                while (rows > least && !(height + EntryHeight(rows, pitch) <= room))
                {
                    rows--;
                    isCut = true;
                }
                shown[i] = rows;
                height += rows > 0 ? EntryHeight(rows, pitch) : 0;
            }
            return height;
        }

        /// <summary>Where the block stands: above the weapon sets, yet never into the top of the screen.</summary>
        public static float BlockBottomFor(float weaponRowTop, float screenHeight, float blockHeight, float lowest)
        {
            var top = Math.Max(0, weaponRowTop);
            return Math.Max(Math.Max(top, lowest), Math.Min(top + GapAboveWeaponRow, screenHeight - AboveBlock - blockHeight));
        }
    }
}
