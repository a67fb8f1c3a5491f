using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Which orders the HUD offers for each kind of pet, how they look and what explains them. Sizes are desktop pixels.</summary>
public static class CosCommandBar
{
    public const int Height = 36, IconY = 5, IconSide = 28;

    /// <summary>How long the buttons take to slide away.</summary>
    public const float SlideSeconds = 0.15f;

    const string Icons = @"icon\action\cos_cmd_", Frames = @"interface\animal\am_ctrl_window_";

    static readonly CosCommand[] vehicle = [CosCommand.Window, CosCommand.Ride, CosCommand.Terminate],
        pickPet = [CosCommand.Window, CosCommand.Ride, CosCommand.Unsummon, CosCommand.Follow],
        attackPet = [CosCommand.Window, CosCommand.Ride, CosCommand.Unsummon, CosCommand.Follow, CosCommand.Attack, CosCommand.AiMode],
        mercenary = [CosCommand.Terminate];

    /// <summary>A button's frame. The next one begins before it ends.</summary>
    public readonly record struct Slot(int Width, int IconX, int Step, string Picture);

    static readonly Slot first = new(36, 4, 33, Frames + "end.ddj"), middle = new(32, 2, 31, Frames + "middle.ddj"), last = new(34, 2, 34, Frames + "middle.ddj");

    /// <summary>From left to right.</summary>
    public static IReadOnlyList<CosCommand> Commands(CosKind kind) => kind switch
    {
        CosKind.Horse or CosKind.Transport => vehicle,
        CosKind.PickPet => pickPet,
        CosKind.AttackPet => attackPet,
        CosKind.Mercenary => mercenary,
        _ => [],
    };

    public static Slot SlotAt(int index, int count) => index == count - 1 ? last : index == 0 ? first : middle;

    public static int Width(CosKind kind)
    {
        var (count, width) = (Commands(kind).Count, 0);
        for (var i = 0; i < count; i++)
            width += SlotAt(i, count).Step;
        return width;
    }

    /// <summary>The picture of an order, dim where the pet doesn't take it.</summary>
    public static string Icon(CosCommand command, CosInfo pet, bool riding) => Icons + command switch
    {
        CosCommand.Window => "coswindow",
        CosCommand.Ride => !pet.CanRide ? "embark_disable" : riding ? "disembark" : "embark",
        CosCommand.Attack => pet.Kind == CosKind.AttackPet ? "skill_page" : "skill_page_disable",
        CosCommand.Follow => pet.IsPet ? "follower" : "follower_disable",
        CosCommand.Unsummon => pet.IsPet ? "unsummon" : "unsummon_disable",
        CosCommand.Terminate => pet.IsPet ? "ai_destruction_disable" : "ai_destruction",
        CosCommand.AiMode when pet is { Kind: CosKind.AttackPet, Settings: CosInfo.Attacker } => "aggressive",
        CosCommand.AiMode when pet is { Kind: CosKind.AttackPet, Settings: 0 } => "defensive",
        _ => "aggressive_disable",
    } + ".ddj";

    /// <summary>How much of the buttons shows after a frame, from 0 to 1.</summary>
    public static float Slide(float shown, bool open, float deltaTime) => Math.Clamp(shown + (open ? deltaTime : -deltaTime) / SlideSeconds, 0, 1);

    /// <summary>What a button does, and its key; null where the game has no text for it.</summary>
    /// <param name="texts">The game's text of a key.</param>
    public static string? Help(CosCommand command, CosInfo pet, bool riding, IReadOnlyList<uint> keys, Func<string, string?> texts)
    {
        const string start = "UIIT_STT_TOGGLE_CONTENTS_MENU_COS_";
        var (key, action) = command switch
        {
            CosCommand.Window => ("INFO", KeyAction.PetWindow),
            CosCommand.Ride when riding && pet.CanRide => ("DISMOUNT", KeyAction.RidePet),
            CosCommand.Ride => ("MOUNT", KeyAction.RidePet),
            CosCommand.Attack => ("ATTACK", KeyAction.PetAttacks),
            CosCommand.Follow => ("FOLLOW", KeyAction.PetFollows),
            CosCommand.Unsummon => ("UNSOMMON", KeyAction.DismissPet),
            CosCommand.Terminate => ("UNSUMMON", KeyAction.DismissPet),
            _ => (pet.Settings == CosInfo.Attacker ? "AI_ATTACKER" : "AI_DEFENDER", KeyAction.PetMode),
        };
        if (command == CosCommand.AiMode && pet.Settings > CosInfo.Attacker)
            return texts("UIIT_STT_COS_AGGRESSIVE");
        var text = texts(start + key);
        var at = text?.IndexOf("%s", StringComparison.Ordinal) ?? -1;
        return at < 0 ? text : $"{text![..at]}{OptionSet.KeyName(keys[(int)action])}{text[(at + 2)..]}";
    }
}

/// <summary>What buttons and keys tell the selected pet.</summary>
public enum CosCommand : byte { Window, Ride, Attack, Follow, Unsummon, Terminate, AiMode }
