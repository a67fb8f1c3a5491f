using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What each key does. Which key it is at first stands in OptionSet.KeyBindings.
public sealed partial class WorldInput
{
    const string MallMenu = "#9";

    static readonly Key cameraKey = OptionWindow.KeyOf(OptionSet.CameraKey), mallKey = OptionWindow.KeyOf(OptionSet.MallKey),
        hideKey = OptionWindow.KeyOf(OptionSet.HideInterfaceKey),
        firstSkillKey = OptionWindow.KeyOf(OptionSet.FirstSkillKey), firstSetKey = OptionWindow.KeyOf(OptionSet.FirstWeaponSetKey);

    /// <summary>Opens the game master's console.</summary>
    public const string ConsoleMenu = "console";

    /// <summary>A window that is no box of the kit takes what is typed.</summary>
    public Func<bool>? IsTyping { get; set; }

    /// <summary>Puts on a weapon set.</summary>
    public Action<int>? TapSet { get; set; }

    /// <summary>Nobody types, and the player sees what he does.</summary>
    public bool KeysFree => !services.ScreenAsleep && !services.IsTeleporting && !SoftKeyboardLift.AnyBoxTyping && IsTyping?.Invoke() != true && !OptionWindow.HoldsKeys;

    /// <summary>Once a frame.</summary>
    public void TickKeys()
    {
        ZyrDropItem.ViewKeyHeld = !services.ScriptMode && KeysFree && ZyrOptions.IsHeld(KeyAction.ShowDrops);
        if (services.ScriptMode || !KeysFree)
            return;
        if (OpenWindows.EnterDown && hud.ChatPanel is { } chat && OpenWindows.TakeEnter())
        {
            if (services.FocusConsole?.Invoke() != true)
                chat.Focus();
        }
        else if (ZyrGmConsoleFeature.IsTildeTyped)
            services.OpenMenu(ConsoleMenu);
        else
            foreach (ref readonly var done in Input.Events)
                if (done is { Kind: InputKind.Key, IsUsed: false, Key.IsRepeat: false })
                {
                    Input.ActOn(done);
                    PressBoundKey(done.Key.Key);
                    PressFixedKey(done.Key);
                }
        Input.ActOn(null);
    }

    void PressBoundKey(Key pressed)
    {
        var keys = ZyrOptions.Current.Keys;
        foreach (var (key, code) in OptionWindow.KeyCodes)
            if (key == pressed && code != 0 && Array.IndexOf(keys, code) is >= 0 and var action && !services.Press((KeyAction)action))
                Do((KeyAction)action);
    }

    // What no feature does; theirs stand below.
    void Do(KeyAction action)
    {
        switch (action)
        {
            case KeyAction.Character:
                services.MainPopup?.TogglePage(MainPopupPages.Character);
                break;
            case KeyAction.Bag:
                services.MainPopup?.Toggle();
                break;
            case KeyAction.Skills:
                services.MainPopup?.TogglePage(MainPopupPages.Skill);
                break;
            case KeyAction.Actions:
                services.MainPopup?.TogglePage(MainPopupPages.Action);
                break;
            case KeyAction.Rage:
                MiniInfoController.RequestBerserk();
                break;
            case KeyAction.SitOrStand:
                actions.PerformAction(ActionProtocol.SitStand);
                break;
            case KeyAction.PickUp:
                actions.PerformAction(ActionProtocol.AutoPickup);
                break;
            case KeyAction.Reply:
                hud.ChatPanel?.Reply();
                break;
            case KeyAction.EnemyPlayer:
                actions.NextEnemy();
                break;
            case KeyAction.RecentTarget:
                targeting.SelectRecent();
                break;
            case KeyAction.AssistTarget when targeting.Target is { Kind: SpawnKind.Player } friend:
                services.Send(ActionProtocol.Assist(friend.UniqueId));
                break;
            case KeyAction.FaceTarget when targeting.Target is { } seen:
                rig.TurnToward(seen.Position);
                break;
            case KeyAction.HideObjects:
                ZyrCharacterSightFeature.ToggleHideObject();
                break;
            case KeyAction.HideFriends:
                ZyrCharacterSightFeature.HideFriends = !ZyrCharacterSightFeature.HideFriends;
                break;
            case KeyAction.HideEnemies:
                ZyrCharacterSightFeature.HideEnemies = !ZyrCharacterSightFeature.HideEnemies;
                break;
            default:
                services.OpenMenu(MenuOf(action));
                break;
        }
    }

    static string? MenuOf(KeyAction action) => action switch
    {
        KeyAction.Party => "#83",
        KeyAction.Community => "#96",
        KeyAction.Help => "system.help",
        KeyAction.AutoPotion => PlayerActions.AutoPotionMenu,
        KeyAction.PartyMatching => PlayerActions.PartyMatchingMenu,
        KeyAction.Alchemy => PlayerActions.AlchemyMenu,
        KeyAction.Academy => "#99",
        _ => null,
    };

    // Keys that nobody can bind.
    void PressFixedKey(KeyPress press)
    {
        var key = press.Key;
        if (key == cameraKey)
            NextCameraView();
        else if (key == mallKey)
            services.OpenMenu(MallMenu);
        else if (key == hideKey)
            hidden.Toggle();
        else if (key - firstSetKey is >= 0 and < WeaponSetLayout.SetCount and var set)
            TapSet?.Invoke(set);
        else if (key - firstSkillKey is >= 0 and < WeaponSetLayout.PageSkills and var number)
            PressNumber(number, press.Modifiers.HasFlag(KeyModifiers.Shortcut));
    }

    // With Control, 1 is myself and the others are the party's members.
    void PressNumber(int number, bool withControl)
    {
        if (!withControl)
            hud.Combat?.PressSkill(number);
        else if (number == 0)
            targeting.SelectByGameId(my.UniqueId, "Ctrl+1");
        else if (services.QuickMember?.Invoke(number - 1) is { } member)
            targeting.SelectMember(member);
    }

    static void NextCameraView()
    {
        if (ZyrOptions.SetViewInUse((ZyrOptions.CameraView + 1) % OptionSet.ViewChanged.Count))
            ZyrOptionFeature.ShowViewChanged(ZyrOptions.CameraView);
    }
}

public sealed partial class ZyrWorldMapFeature
{
    void AttachKeys() => Keep(World.OnKey(KeyAction.WorldMap, Toggle));
}

public sealed partial class ZyrQuestFeature
{
    void AttachKeys() => Keep(World.OnKey(KeyAction.Quests, ToggleQuestWindow));
}

public sealed partial class ZyrCosFeature
{
    /// <summary>An order by key, to the selected one.</summary>
    public void KeyCommand(CosCommand command) => OnCommand(command == CosCommand.Unsummon && Selected is { IsPet: false } ? CosCommand.Terminate : command);

    public void KeyNextCos() => Roster.SelectNext();

    void AttachKeys()
    {
        foreach (var (key, command) in (ReadOnlySpan<(KeyAction, CosCommand)>)
            [
                (KeyAction.PetWindow, CosCommand.Window), (KeyAction.RidePet, CosCommand.Ride), (KeyAction.DismissPet, CosCommand.Unsummon),
                (KeyAction.PetFollows, CosCommand.Follow), (KeyAction.PetAttacks, CosCommand.Attack), (KeyAction.PetMode, CosCommand.AiMode),
            ])
            Keep(World.OnKey(key, () => KeyCommand(command)));
        Keep(World.OnKey(KeyAction.NextPet, KeyNextCos));
    }
}
