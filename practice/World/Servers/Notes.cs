using System.Text.Json;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// What features remember of somebody, each in a type of its own. The village's file keeps all of it without knowing any:
/// a feature that remembers something here needs no line there.
/// </summary>
sealed class Notes(IReadOnlyDictionary<string, JsonElement>? kept = null)
{
    static readonly JsonSerializerOptions plain = new() { IgnoreReadOnlyProperties = true, IncludeFields = true };

    // As the file has them until somebody asks.
    readonly Dictionary<string, object> all = kept?.ToDictionary(static each => each.Key, static each => (object)each.Value) ?? [];

    /// <summary>His own, a new one at first.</summary>
    public T Of<T>() where T : class, new()
    {
        var name = typeof(T).FullName!;
        return all.GetValueOrDefault(name) switch
        {
            T known => known,
            JsonElement written => Note(Read(written)),
            _ => Note(new()),
        };

        T Note(T note)
        {
            all[name] = note;
            return note;
        }

        // Another build may have written it differently.
        static T Read(JsonElement written)
        {
            try
            {
                return written.Deserialize<T>(plain) ?? new();
            }
            catch (JsonException)
            {
                return new();
            }
        }
    }

    public Dictionary<string, JsonElement> Keep() =>
        all.ToDictionary(static each => each.Key, static each => each.Value as JsonElement? ?? JsonSerializer.SerializeToElement(each.Value, each.Value.GetType(), plain));
}
