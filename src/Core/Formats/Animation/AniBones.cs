namespace ZyrMobile.Formats;

/// <summary>The names of a skeleton's bones, and which tracks of each clip move them. One thread at a time.</summary>
public sealed class AniBones
{
    const int MaxClips = 1024;

    readonly Dictionary<string, int> numbers;
    readonly Dictionary<BanAnimation, (int Bone, BanBoneTrack Track)[]> tracks = [];

    public AniBones(IReadOnlyList<string> names)
    {
        Count = names.Count;
        numbers = new(Count);
        for (var i = 0; i < Count; i++)
            numbers[names[i]] = i;
    }

    public int Count { get; }

    public int IndexOf(string name) => numbers.GetValueOrDefault(name, -1);

    /// <summary>The tracks for which there are bones.</summary>
    public (int Bone, BanBoneTrack Track)[] TracksOf(BanAnimation clip)
    {
        if (tracks.TryGetValue(clip, out var known))
            return known;
        if (tracks.Count >= MaxClips)
            tracks.Clear();
        return tracks[clip] = [.. clip.Bones.Where(track => numbers.ContainsKey(track.BoneName)).Select(track => (numbers[track.BoneName], track))];
    }
}
