/*
 * Collects the concrete subclasses of T from T's own assembly by reflection, so a new one is found
 * without being registered anywhere.
 */
namespace ZyrMobile.Practice.Play;

/// <summary>All scenes or all journeys of this program, by name.</summary>
public static class Named<T> where T : class
{
    /// <summary>
    /// Built once for each T, on first use. A type without a public parameterless constructor makes
    /// that fail for all names.
    /// </summary>
    public static IReadOnlyList<T> All { get; } =
    [
        .. typeof(T).Assembly.GetTypes()
            .Where(static type => type.IsSubclassOf(typeof(T)) && !type.IsAbstract)
            .Select(static type => (T)Activator.CreateInstance(type)!)
            .OrderBy(NameOf),
    ];

    /// <summary>
    /// Upper and lower case count.
    /// </summary>
    public static T Find(string name) => All.FirstOrDefault(one => NameOf(one) == name) ??
        throw new ArgumentException($"There is no \"{name}\"; there are: {string.Join(", ", All.Select(NameOf))}");

    static string NameOf(T one) => one switch
    {
        PlayScene scene => scene.Name,
        Journey journey => journey.Name,
        Scenes.Kit.KitPage page => page.Name,
        _ => one.GetType().Name,
    };
}
