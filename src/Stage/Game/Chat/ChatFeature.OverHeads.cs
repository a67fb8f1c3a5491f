using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What somebody says also stands over his head.
public sealed partial class ChatFeature
{
    /// <summary>Everybody around hears it.</summary>
    static bool IsSpoken(ChatType type, bool byMe) => type is ChatType.All or ChatType.AllGm || type == ChatType.Npc && !byMe;

    static void ShowOver(ZyrEntity? who, ChatType type, string? text)
    {
        const uint plain = 0xFFFFFFFF;

        if (!who.Lives() || string.IsNullOrEmpty(text))
            return;
        // A game master speaks like everybody else when he wants to.
        if (type == ChatType.AllGm && text.StartsWith(';'))
            who.Say(text[1..], plain);
        else
            who.Say(text, HudRules.ChatColor(type));
    }

    /// <summary>Who has been here longest under that name, me too.</summary>
    ZyrEntity? Speaker(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        var best = my.Figure.Lives() && my.Character.Name == name ? my.Figure : null;
        foreach (var entity in people.All)
            if (entity.Lives() && entity.Kind != SpawnKind.Cos && entity.DisplayName == name && !(best?.CreationOrder <= entity.CreationOrder))
                best = entity;
        return best;
    }
}
