using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What the character's pages know and share.</summary>
public sealed class PagesContext
{
    MyCharacter? me;

    /// <summary>A quick place was saved; gets its number.</summary>
    public event Action<int>? HotkeyChanged;

    public WorldServices? World { get; set; }

    /// <summary>The world's character; the one set here counts without a world.</summary>
    public MyCharacter? Me
    {
        get => World?.Me ?? me;
        set => me = value;
    }

    public float Scale { get; set; } = 1;
    public CharacterSheet Sheet { get; } = new();
    public LevelRows Levels { get; set; } = new();
    public ActionTable Actions { get; set; } = new();
    public SkillTree? Tree { get; set; }

    /// <summary>The player's character comes from Europe.</summary>
    public bool European { get; set; }

    public string Text(string? key, string? fallback) =>
        (string.IsNullOrEmpty(key) ? null : World?.Data?.Names?.Get(key)) is { Length: > 0 } text ? text : fallback ?? "";

    public void Notice(string text) => World?.Notice(text);
    public void Send(Packet packet) => World?.Send(packet);

    /// <summary>Saves a quick place and tells it.</summary>
    public void PutOnBar(int slot, byte kind, uint data)
    {
        if (Me is not { } character || WeaponSetsProtocol.Save(slot, kind, data) is not { } request)
            return;
        World?.Send(request);
        WeaponSetsProtocol.Apply(character, slot, kind, data);
        foreach (var handler in Delegate.EnumerateInvocationList(HotkeyChanged))
            Handlers.Run(handler, slot, "after a quick place changed");
    }

    /// <summary>Forgets who listens; for the owner, when he goes.</summary>
    public void ClearHandlers() => HotkeyChanged = null;
}
