using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// The file in which a village remembers its accounts, so that characters and their things are there again after a restart.
/// Of a type whose members say <see cref="JsonIncludeAttribute"/> it keeps just these.
/// </summary>
sealed class AccountBook(string path, Func<uint> newId)
{
    readonly JsonSerializerOptions plain = new()
    {
        IgnoreReadOnlyProperties = true, IncludeFields = true,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver
        {
            Modifiers =
            {
                type =>
                {
                    if (type.Type == typeof(PracticeCharacter))
                        type.CreateObject = () => new PracticeCharacter(newId(), "", 0);
                    if (type.Properties.Any(IsChosen))
                        foreach (var other in type.Properties.Where(static member => !IsChosen(member)).ToArray())
                            type.Properties.Remove(other);
                },
            },
        },
    };

    static bool IsChosen(JsonPropertyInfo member) => member.AttributeProvider?.IsDefined(typeof(JsonIncludeAttribute), inherit: true) == true;

    /// <summary>Empty when there is none, or one that this program can't read.</summary>
    public IReadOnlyList<PracticeAccount> Read()
    {
        if (!File.Exists(path))
            return [];
        try
        {
            return [.. JsonSerializer.Deserialize<Account[]>(File.ReadAllBytes(path), plain)!.Select(static kept =>
            {
                var account = new PracticeAccount(kept.User) { Passcode = kept.Passcode };
                account.Characters.AddRange(kept.Characters);
                return account;
            })];
        }
        catch (JsonException damage)
        {
            var aside = path + ".unread";
            File.Move(path, aside, overwrite: true);
            Console.Error.WriteLine($"{path} can't be read, so everybody begins anew; it is kept as {aside}: {damage.Message}");
            return [];
        }
    }

    public void Write(IEnumerable<PracticeAccount> accounts)
    {
        // Whoever ends the program meanwhile still has the last one.
        var next = path + ".new";
        File.WriteAllBytes(next, JsonSerializer.SerializeToUtf8Bytes(accounts.Select(static account => new Account(account.User, account.Passcode, account.Characters)), plain));
        File.Move(next, path, overwrite: true);
    }

    sealed record Account(string User, string? Passcode, List<PracticeCharacter> Characters);
}
