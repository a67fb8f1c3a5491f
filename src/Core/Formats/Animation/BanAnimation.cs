namespace ZyrMobile.Formats;

/// <summary>An animation clip: the places of bones at its keyframes. Shared by all models that play it.</summary>
public sealed class BanAnimation
{
    KeyMap? keys;

    public string Name { get; set; } = "";
    public uint DurationMs { get; set; }
    public uint Fps { get; set; }
    public bool IsCyclic { get; set; }
    /// <summary>Milliseconds from the start.</summary>
    public uint[] KeyframeTimes { get; set; } = [];
    public List<BanBoneTrack> Bones { get; } = [];
    /// <summary>Only clips of the newer file version are played.</summary>
    public bool PcLoads { get; set; }

    /// <summary>The whole millisecond within the clip at which a motion is shown.</summary>
    public uint SampleTime(float sampleMs, bool loop)
    {
        if (!(sampleMs > 0) || DurationMs == 0)
            return 0;
        var time = sampleMs >= uint.MaxValue ? uint.MaxValue : (uint)sampleMs;
        if (time >= DurationMs && !loop)
            time = DurationMs - 1;
        return time % DurationMs;
    }

    /// <summary>Finds the keyframes around a time; false from the last keyframe on.</summary>
    /// <param name="fraction">How far the time has gone from the first to the second.</param>
    public bool Locate(uint timeMs, out int key0, out int key1, out float fraction)
    {
        var map = keys;
        if (map == null || map.Count != KeyframeTimes.Length)
            keys = map = new(KeyframeTimes);
        return map.Locate(timeMs, out key0, out key1, out fraction);
    }

    /// <summary>Keyframe times in rising order, each once, with the first keyframe of that time.</summary>
    sealed class KeyMap
    {
        readonly uint[] times;
        readonly int[] frames;

        public KeyMap(uint[] source)
        {
            Count = source.Length;
            var order = Enumerable.Range(0, source.Length).OrderBy(i => source[i]).DistinctBy(i => source[i]).ToArray();
            frames = order;
            times = Array.ConvertAll(order, i => source[i]);
        }

        public int Count { get; }

        public bool Locate(uint time, out int key0, out int key1, out float fraction)
        {
            (key0, key1, fraction) = (0, 0, 0);
            var found = Array.BinarySearch(times, time);
            var above = found >= 0 ? found + 1 : ~found;
            if (above == times.Length)
                return false;
            key1 = frames[above];
            if (above == 0)
            {
                key0 = key1;
                return true;
            }
            key0 = frames[above - 1];
            fraction = (float)(time - times[above - 1]) / (times[above] - times[above - 1]);
            return true;
        }
    }
}

/// <summary>The places of one bone on its parent, keyframe by keyframe.</summary>
public sealed class BanBoneTrack
{
    public string BoneName { get; set; } = "";
    public int KeyframeCount { get; set; }
    /// <summary>x, y, z and w per keyframe.</summary>
    public float[] Rotations { get; set; } = [];
    /// <summary>Three floats per keyframe.</summary>
    public float[] Translations { get; set; } = [];
}
