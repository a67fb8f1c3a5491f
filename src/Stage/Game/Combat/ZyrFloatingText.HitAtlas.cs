/*
 * Packs the pictures of digits and words into one texture and builds damage numbers out of it. The
 * first look at Texture runs Load, which has Read decode the files and Pack arrange them; the
 * outcome, good or bad, stands until the Gpu stops. Add then lays a word and the digits around a
 * centre, and its local function Pair puts each picture over its shadow. Names sets the order on
 * which all picture indexes rest.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

public sealed partial class ZyrFloatingText
{
    /// <summary>The game's pictures of digits and words in one texture, and how numbers are laid out of them.</summary>
    public static class HitAtlas
    {
        const string Folder = @"interface\hitcount\";
        const int Width = 1024, MostHeight = 1024, MostPictureHeight = 512, Digits = 10;
        // Under the digits of a critical hit, its word.
        const float WordBelow = 45;

        /// <summary>
        /// Indexed by the number's mode; mode 0 has no word and so no size.
        /// </summary>
        static readonly (float X, float Y)[] WordSizes = [default, (96, 24), (60, 28), (60, 28)];

        // By picture: ten digits, then the words of the modes from 1 on, then that for ignored defence; each with its shadow.
        static readonly string[] Names = [.. Enumerable.Range(0, Digits).Select(static digit => $"hitcount_{digit}"), "critical", "blocking", "resist", "ignore"];
        /// <summary>
        /// Both are indexed like Names. An area of width 0 means that the picture is missing, and
        /// it is not drawn.
        /// </summary>
        static Area[] pictures = [], shadows = [];
        /// <summary>
        /// Ten digits take 0 to 9 and three words 10 to 12, so this is 13; it must move if Names
        /// changes.
        /// </summary>
        const int IgnoreWord = 13;

        /// <summary>
        /// Remembers the attempt, not its success, so that missing pictures are not read again at
        /// each question.
        /// </summary>
        static bool tried;
        static Texture? texture;

        static HitAtlas() => Gpu.Stopping += static () =>
        {
            // Clearing tried as well lets the next question load the texture anew.
            texture?.Destroy();
            (texture, tried) = (null, false);
        };

        /// <summary>The pictures are there; the first question reads them.</summary>
        public static bool Ready => Texture != null;

        public static bool HasIgnoreLabel => Ready && pictures[IgnoreWord].Width > 0 && shadows[IgnoreWord].Width > 0;

        internal static Texture? Texture
        {
            get
            {
                if (!tried)
                    Load();
                return texture;
            }
        }

        /// <summary>Adds one number: a word for what was special, and the digits.</summary>
        internal static void Add(UiMesh mesh, in Number number, byte alpha, Vector2 center, Vector2 scale)
        {
            var shade = (uint)alpha << 24;
            // Swaps red and blue and takes the alpha from the parameter: 0xFFFF8000 with alpha
            // 0x80 becomes 0x800080FF.
            var color = shade | number.Argb >> 16 & 0xFF | number.Argb & 0xFF00 | (number.Argb & 0xFF) << 16;
            var critical = number.Mode == HitNumber.Critical;
            if (number.Mode != HitNumber.Plain)
            {
                var (width, height) = WordSizes[number.Mode];
                // Mode 2 gives 10 - 1 + 2 = 11, "blocking". A critical hit that ignores defence
                // shows the "ignore" word instead of its own.
                Pair(critical && number.Ignore ? IgnoreWord : Digits - 1 + number.Mode, 0, critical ? -WordBelow : 0, width, height);
            }
            // Without damage the word stands alone, and no 0 is drawn.
            if (number.Damage == 0)
                return;
            var digit = critical ? HitNumber.CriticalDigit : HitNumber.PlainDigit;
            var count = 1;
            // Counts the digits: 1234 shrinks to 123, 12 and 1, which makes 4.
            for (var rest = number.Damage; rest >= 10; rest /= 10)
                count++;
            // From the last digit on.
            var left = number.Damage;
            // Keeps the row centred: for 1234 the 4 lands 1.5 advances right of the centre and the
            // 1 lands 1.5 left of it.
            for (var i = 0; i < count; i++, left /= 10)
                Pair((int)(left % 10), digit.Advance * ((count - 1) / 2f - i), 0, digit.Width, digit.Height);

            void Pair(int picture, float x, float y, float width, float height)
            {
                var size = new Vector2(width, height) * scale;
                var corner = center + new Vector2(x, y) * scale - size / 2;
                var place = new Area(corner.X, corner.Y, size.X, size.Y);
                // The shadow is added first, so the picture lies over it. It has the number's
                // alpha but no colour.
                if (shadows[picture].Width > 0)
                    mesh.Add(place, shadows[picture], shade);
                if (pictures[picture].Width > 0)
                    mesh.Add(place, pictures[picture], color);
            }
        }

        static void Load()
        {
            // Set before reading, so that a failure counts as an attempt, too.
            tried = true;
            if (Read() is { } packed)
                (texture, pictures, shadows) = (Texture.From("hitcount atlas", Width, packed.Rows, packed.Rgba), packed.Pictures, packed.Shadows);
        }

        static Packed? Read()
        {
            var images = new RgbaImage?[Names.Length * 2];
            // Even places hold pictures and odd ones their shadows: 0 is hitcount_0 and 1 is its
            // shadow.
            for (var i = 0; i < images.Length; i++)
                images[i] = ZyrUiTextures.Decode(Folder + Names[i / 2] + (i % 2 == 0 ? ".ddj" : "_shadow.ddj"), "hitcount picture");
            // Each digit is needed, since a number with gaps would mislead; words and shadows may
            // be missing.
            for (var digit = 0; digit < Digits; digit++)
                if (images[digit * 2] == null)
                    return null;
            return Pack(images);
        }

        static Packed? Pack(RgbaImage?[] images)
        {
            var spots = new (int X, int Y)?[images.Length];
            var (x, y, row) = (0, 0, 0);
            for (var i = 0; i < images.Length; i++)
            {
                // Missing or oversized pictures get no spot, and their areas stay at width 0.
                if (images[i] is not { Width: >= 1 and <= Width, Height: >= 1 and <= MostPictureHeight } image)
                    continue;
                // Fills rows from left to right. After a picture 600 wide and 40 high, a second of
                // that width would end at 1201, beyond 1024, so it starts a new row at y 41. One
                // pixel stays free between neighbours.
                if (x + image.Width > Width)
                    (x, y, row) = (0, y + row + 1, 0);
                spots[i] = (x, y);
                (x, row) = (x + image.Width + 1, Math.Max(row, image.Height));
            }
            // The height is rounded up to a power of two: 300 used rows make 512, while 1025 would
            // make 2048, which is too high and gives null.
            var rows = (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(y + row, 4));
            if (rows > MostHeight)
                return null;
            var packed = new Packed(rows, new byte[Width * rows * 4], new Area[Names.Length], new Area[Names.Length]);
            for (var i = 0; i < images.Length; i++)
            {
                if (spots[i] is not { } spot)
                    continue;
                var image = images[i]!;
                var stride = image.Width * 4;
                // Turns the image upside down: with a height of 24, its row 23 is copied to the
                // first line of the spot.
                for (var line = 0; line < image.Height; line++)
                    image.Rgba.AsSpan((image.Height - 1 - line) * stride, stride).CopyTo(packed.Rgba.AsSpan(((spot.Y + line) * Width + spot.X) * 4));
                (i % 2 == 0 ? packed.Pictures : packed.Shadows)[i / 2] =
                    new((float)spot.X / Width, (float)spot.Y / rows, (float)image.Width / Width, (float)image.Height / rows);
            }
            return packed;
        }

        sealed record Packed(int Rows, byte[] Rgba, Area[] Pictures, Area[] Shadows);
    }
}
