using System.Buffers;
using System.Text.Json;

namespace ZyrMobile.Engine;

/// <summary>
/// What the program remembers for its player: texts and numbers by key, in one file. <see cref="Save"/> writes it
/// whole or not at all, and keeps what another running copy of the program has saved meanwhile: that is in use there alone.
/// </summary>
public sealed class Preferences(string path)
{
    public const string FileName = "preferences.json";

    const double Rest = 1;

    static Preferences? current;
    static HostOptions? currentOptions;

    Dictionary<string, object> values = [];

    /// <summary>Set here since the last save; null deletes.</summary>
    readonly Dictionary<string, object?> changes = [];

    double dueAt = double.PositiveInfinity;
    bool isRead, isRefused;

    /// <summary>The file could not be read when it was needed: the next save takes it in.</summary>
    bool isUnread;

    /// <summary>The player's own, in the data folder.</summary>
    public static Preferences Current
    {
        get
        {
            if (current == null || currentOptions != EngineHost.Options)
                (current, currentOptions) = (new(Path.Combine(Platform.Device.DataFolder, FileName)), EngineHost.Options);
            return current;
        }
    }

    string Backup => path + ".last";

    public bool Has(string key) => Find(key) != null;

    public string Get(string key, string missing) => Find(key) as string ?? missing;

    public int Get(string key, int missing) => Find(key) is double number and >= int.MinValue and <= int.MaxValue ? (int)number : missing;

    public float Get(string key, float missing) => Find(key) is double number ? (float)number : missing;

    public void Set(string key, string value) => Change(key, value);
    public void Set(string key, int value) => Change(key, (double)value);
    public void Set(string key, float value) => Change(key, float.IsFinite(value) ? (double)value : null);
    public void Delete(string key) => Change(key, null);

    /// <summary>Takes in what another copy of the program has saved under a key: for lists to which all of them add.</summary>
    public void Refresh(string key)
    {
        _ = Find(key);
        try
        {
            Apply(values, key, Stored().GetValueOrDefault(key));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The preferences can't be read: {failure.Message}");
        }
    }

    /// <returns>False while the file can't be read or written: what was set holds until the program ends. The log tells it once.</returns>
    public bool Save()
    {
        if (changes.Count == 0)
            return true;
        try
        {
            Write();
            isRefused = false;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            if (!isRefused)
                Log.Warning($"The preferences can't be saved: {failure.Message}");
            isRefused = true;
        }
        return !isRefused;
    }

    void Write()
    {
        using var turn = WholeFile.Turn(path);
        var all = Stored();
        var bytes = new ArrayBufferWriter<byte>();
        using (var json = new Utf8JsonWriter(bytes, new() { Indented = true }))
        {
            json.WriteStartObject();
            foreach (var (key, value) in all.OrderBy(static pair => pair.Key, StringComparer.Ordinal))
                if (value is double number)
                    json.WriteNumber(key, number);
                else if (value is string text)
                    json.WriteString(key, text);
                else
                {
                    json.WritePropertyName(key);
                    ((JsonElement)value).WriteTo(json);
                }
            json.WriteEndObject();
        }

        WholeFile.WriteInTurn(path, bytes.WrittenSpan, Backup);
        changes.Clear();
        if (isUnread)
            (values, isUnread) = (all, false);
    }

    /// <summary>Saves about a second after the last call: for what a slider changes at each step.</summary>
    public void SaveSoon() => dueAt = Clock.Real + Rest;

    /// <summary>Each frame.</summary>
    internal static void SaveDue()
    {
        if (current is not { } saved || saved.dueAt > Clock.Real)
            return;
        saved.dueAt = double.PositiveInfinity;
        saved.Save();
    }

    void Change(string key, object? value)
    {
        if (Equals(Find(key), value))
            return;
        changes[key] = value;
        Apply(values, key, value);
    }

    object? Find(string key)
    {
        if (!isRead)
            try
            {
                isRead = true;
                values = Stored();
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                // Saving tries again before it writes, so that nothing gets lost.
                Log.Warning($"The preferences can't be read: {failure.Message}");
                isUnread = true;
            }
        return values.GetValueOrDefault(key);
    }

    /// <summary>What the file has, under what was set since the last save.</summary>
    Dictionary<string, object> Stored()
    {
        var stored = ReadFile(path) ?? ReadFile(Backup) ?? [];
        foreach (var (key, value) in changes)
            Apply(stored, key, value);
        return stored;
    }

    static void Apply(Dictionary<string, object> values, string key, object? value)
    {
        if (value == null)
            values.Remove(key);
        else
            values[key] = value;
    }

    /// <summary>The values of a file; null when there is none or it is damaged. A damaged one is set aside.</summary>
    static Dictionary<string, object>? ReadFile(string path)
    {
        if (!File.Exists(path))
            return null;
        try
        {
            // Editors like to put a byte order mark before the text.
            using var json = JsonDocument.Parse(File.ReadAllText(path));
            var values = new Dictionary<string, object>();
            foreach (var entry in json.RootElement.EnumerateObject())
                if (entry.Value.ValueKind == JsonValueKind.String)
                    values[entry.Name] = entry.Value.GetString()!;
                else if (entry.Value.ValueKind != JsonValueKind.Number)
                    // What only another version of the program understands stays for it.
                    values[entry.Name] = entry.Value.Clone();
                else if (double.IsFinite(entry.Value.GetDouble()))
                    values[entry.Name] = entry.Value.GetDouble();
            return values;
        }
        catch (Exception damage) when (damage is JsonException or InvalidOperationException)
        {
            Log.Warning($"The preferences are damaged; they are kept as {WholeFile.SetAside(path)}");
            return null;
        }
    }
}
