using System.Collections.Concurrent;

namespace ZyrMobile.Practice.Art;

/// <summary>Makes all models of the practice world.</summary>
public static class ArtWriter
{
    static readonly Action<ModelKit>[] Makers =
    [
        People.Write,
        People.WriteNeighbours,
        Weapons.Write,
        Beasts.Write,
        Hawk.Write,
        Plants.Write,
        Buildings.Write,
        FortressWorks.Write,
        HeadSigns.Write,
        LobbyThings.Write,
        GroundThings.Write,
    ];

    public static void Write(PracticeFolder folder) => Make((path, bytes) => folder.Write("Data", path, bytes));

    /// <summary>The files of the Data archive by path.</summary>
    public static IReadOnlyDictionary<string, byte[]> Make()
    {
        var files = new ConcurrentDictionary<string, byte[]>(StringComparer.OrdinalIgnoreCase);
        Make((path, bytes) =>
        {
            if (!files.TryAdd(path, bytes))
                throw new InvalidOperationException(path + " is written twice");
        });
        return files;
    }

    static void Make(Action<string, byte[]> write) => Parallel.ForEach(Makers, make => make(new(write)));
}
