/*
 * Remembers which blocks a ranking draws, as a limit distance and the few blocks tied at it, so
 * that Contains needs no search through the whole ranking. Set derives all of it at once, while
 * SameAs and CopyFrom let a holder keep a copy and notice changes.
 */
namespace ZyrMobile.Formats;

public static partial class MapObjectView
{
    /// <summary>
    /// Which ranked blocks are drawn: all nearer than a limit, and of those exactly at it the ones that
    /// were ranked in.
    /// </summary>
    public sealed class BlockReach
    {
        readonly List<int> tied = new(8);

        public int EyeX { get; private set; }
        public int EyeZ { get; private set; }
        /// <summary>Squared distance of the last drawn block, -1 when none is drawn.</summary>
        public long Limit { get; private set; } = -1;
        public int Drawn { get; private set; }

        public void Set(int eyeX, int eyeZ, List<int>? ranked, int drawn)
        {
            (EyeX, EyeZ) = (eyeX, eyeZ);
            tied.Clear();
            Drawn = Math.Clamp(drawn, 0, ranked?.Count ?? 0);
            Limit = Drawn == 0 ? -1 : Distance(ranked![Drawn - 1], eyeX, eyeZ);
            // Needs the list nearest first, so ties stand at the end of the drawn part. With
            // distances 0, 1, 1, 1, 1 and three drawn, Limit is 1 and two blocks are tied; the
            // other two stay out.
            for (var i = Drawn - 1; i >= 0 && Distance(ranked![i], eyeX, eyeZ) == Limit; i--)
                tied.Add(ranked[i]);
        }

        public bool Contains(int bx, int bz)
        {
            var distance = SquaredBlockDistance(EyeX, EyeZ, bx, bz);
            return distance < Limit || distance == Limit && tied.Contains(PackBlock(bx, bz));
        }

        public bool SameAs(BlockReach? other)
        {
            if (other == null || Limit != other.Limit || EyeX != other.EyeX || EyeZ != other.EyeZ || tied.Count != other.tied.Count)
                return false;
            // Order doesn't matter: with equal counts and no block ranked twice, one direction is
            // enough.
            foreach (var block in tied)
                if (!other.tied.Contains(block))
                    return false;
            return true;
        }

        public void CopyFrom(BlockReach other)
        {
            ArgumentNullException.ThrowIfNull(other);
            (EyeX, EyeZ, Limit, Drawn) = (other.EyeX, other.EyeZ, other.Limit, other.Drawn);
            tied.Clear();
            tied.AddRange(other.tied);
        }

        public override string ToString() => $"{Drawn} blocks drawn, up to {Limit} ({tied.Count} at it)";
    }
}
