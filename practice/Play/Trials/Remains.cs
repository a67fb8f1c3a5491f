using System.Reflection;

namespace ZyrMobile.Practice.Play;

/// <summary>How much there is while all windows are closed: objects of the interface by panel, and registrations by where they are.</summary>
sealed class Remains
{
    const string ObjectsIn = "objects in ";
    const BindingFlags Everything = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly Assembly[] ours = [typeof(ZyrWorld).Assembly, typeof(Scene).Assembly, typeof(Net.Inventory).Assembly];

    // Generic types have a field for each of their kinds; those are found on their objects.
    static readonly FieldInfo[] hooks = [.. ours.SelectMany(static assembly => assembly.GetTypes()).Where(static type => !type.ContainsGenericParameters)
        .SelectMany(static type => type.GetFields(Everything | BindingFlags.Static)).Where(static field => field.FieldType.IsSubclassOf(typeof(Delegate)))];

    readonly Dictionary<string, int> counts = [];

    /// <param name="byPlace">
    /// Counts objects by where they are in their panel: over a long time more and more pages are made at their first use, but nothing twice.
    /// </param>
    public static Remains Now(bool byPlace = false)
    {
        var now = new Remains();
        if (WorldSteps.World is not { Services: { HudRoot: { } root } services } world)
            return now;
        foreach (var panel in root.Owner.Children)
            if (byPlace)
                now.AddPlaces(panel, $"{ObjectsIn}{panel.Name}");
            else
                now.Add($"{ObjectsIn}{panel.Name}", Objects(panel));
        foreach (var hook in hooks)
            now.Add($"{hook.DeclaringType!.Name}.{hook.Name}", Listeners(hook.GetValue(null)));
        now.AddHooks(world, deep: true);
        now.AddHooks(services, deep: true);
        return now;
    }

    /// <summary>What became more each time, null for nothing.</summary>
    /// <param name="times">How much of it there must be in the end. Over a long time a few parts are made at their first use.</param>
    /// <param name="filling">Panels that may grow, since they keep lines up to a limit.</param>
    public static string? Grown(IReadOnlyList<Remains> looks, int times = 1, params string[] filling)
    {
        var grown = looks[^1].counts.Keys.Where(what => !filling.Contains(what.Replace(ObjectsIn, "").Split('/')[0]) && looks[^1].Of(what) >= times * looks[0].Of(what) &&
                looks.Zip(looks.Skip(1)).All(pair => pair.First.Of(what) < pair.Second.Of(what)) && GoesOn(looks, what))
            .Select(what => $"{what} ({string.Join(", ", looks.Select(look => look.Of(what)))})").ToList();
        return grown.Count == 0 ? null : $"more each time: {string.Join("; ", grown)}";
    }

    // What is lost grows with every look; what is made at its first use comes in one step.
    static bool GoesOn(IReadOnlyList<Remains> looks, string what)
    {
        var steps = looks.Zip(looks.Skip(1), (before, after) => after.Of(what) - before.Of(what)).ToList();
        return 3 * steps.Max() <= 2 * steps.Sum();
    }

    int Of(string what) => counts.GetValueOrDefault(what);

    void Add(string what, int count)
    {
        if (count > 0)
            counts[what] = Of(what) + count;
    }

    void AddPlaces(SceneObject from, string place)
    {
        Add(place, 1);
        foreach (var child in from.Children)
            AddPlaces(child, $"{place}/{child.Name}");
    }

    void AddHooks(object from, bool deep)
    {
        foreach (var field in from.GetType().GetFields(Everything | BindingFlags.Instance))
            switch (field.GetValue(from))
            {
                case Delegate hook:
                    Add($"{from.GetType().Name}.{field.Name}", Listeners(hook));
                    break;
                case System.Collections.ICollection list:
                    Add($"{from.GetType().Name}.{field.Name}", list.Count);
                    break;
                case System.Collections.IEnumerable set when set.GetType() is { IsGenericType: true } type && type.GetGenericTypeDefinition() == typeof(HashSet<>):
                    Add($"{from.GetType().Name}.{field.Name}", set.Cast<object>().Count());
                    break;
                case { } part when deep && ours.Contains(part.GetType().Assembly) && !part.GetType().IsValueType:
                    AddHooks(part, deep: false);
                    break;
            }
    }

    static int Listeners(object? hook) => hook is Delegate some ? some.GetInvocationList().Length : 0;

    static int Objects(SceneObject from) => 1 + from.Children.Sum(Objects);
}
