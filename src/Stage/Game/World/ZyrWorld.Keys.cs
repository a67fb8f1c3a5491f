using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Keys: those that the player has bound, and those that are fixed.
public sealed partial class ZyrWorld
{
    const string MallMenu = "#9";

    readonly List<SceneObject> hiddenByF12 = [];

    /// <summary>Whom I had selected before.</summary>
    uint recentTarget;

    /// <summary>Nobody types, and the player sees what he does.</summary>
    bool KeysFree => !services.ScreenAsleep && !SoftKeyboardLift.AnyBoxTyping && stallWindow is not { ChatTyping: true } && !OptionWindow.HoldsKeys;

    static bool ControlHeld => Input.Held(Key.Control);

    /// <summary>Once a frame.</summary>
    void UpdateKeys()
    {
        UpdateHeldKeys();
        if (services.ScriptMode || !KeysFree)
            return;
        if (OpenWindows.EnterDown && hud?.ChatPanel is { } chat && OpenWindows.TakeEnter())
        {
            if (Feature<ZyrGmConsoleFeature>()?.FocusConsole() != true)
                chat.Focus();
        }
        else if (TildeTyped())
            OpenGmConsole();
        else
        {
            UpdateKeyMap();
            UpdateFixedKeys(ControlHeld);
        }
    }

    // Some keyboards write it only together with the next letter, so the text counts, not the key.
    static bool TildeTyped() => ZyrPlatform.IsDesktop && Input.Held(Key.Shift) && Input.Typed.Contains('~');

    void UpdateKeyMap()
    {
        var keys = ZyrOptions.Current.Keys;
        foreach (var (key, code) in OptionWindow.KeyCodes)
            if (code != 0 && Input.Pressed(key) && Array.IndexOf(keys, code) is >= 0 and var action)
                Do((KeyAction)action);
    }

    void UpdateHeldKeys() =>
        ZyrDropItem.ViewKeyHeld = !services.ScriptMode && KeysFree && KeyHeld(ZyrOptions.Current.Keys[(int)KeyAction.ShowDrops]);

    /// <param name="code">As the options keep it.</param>
    static bool KeyHeld(uint code)
    {
        if (code == 0)
            return false;
        foreach (var (key, its) in OptionWindow.KeyCodes)
            if (its == code && Input.Held(key))
                return true;
        return false;
    }

    void Do(KeyAction action)
    {
        switch (action)
        {
            case KeyAction.Character:
                KeyPage(MainPopupPages.Character);
                break;
            case KeyAction.Bag:
                services.MainPopup?.Toggle();
                break;
            case KeyAction.Skills:
                KeyPage(MainPopupPages.Skill);
                break;
            case KeyAction.Actions:
                KeyPage(MainPopupPages.Action);
                break;
            case KeyAction.Quests:
                Feature<ZyrQuestFeature>()?.ToggleQuestWindow();
                break;
            case KeyAction.WorldMap:
                worldMap?.Toggle();
                break;
            case KeyAction.Rage when MiniInfoController.OrbsShown >= StateProtocol.MaxVuve:
                Send(StateProtocol.Berserk());
                break;
            case KeyAction.SitOrStand:
                PerformAction(ActionProtocol.SitStand);
                break;
            case KeyAction.PickUp:
                PerformAction(ActionProtocol.AutoPickup);
                break;
            case >= KeyAction.PetWindow and <= KeyAction.PetMode:
                pets?.KeyCommand(PetCommandOf(action));
                break;
            case KeyAction.Reply when hud?.Chat is { LastWhisper: { } partner } chat:
                chat.WhisperTo(partner);
                break;
            case KeyAction.NextPet:
                pets?.KeyNextCos();
                break;
            case KeyAction.EnemyPlayer:
                KeyEnemyPlayer();
                break;
            case KeyAction.RecentTarget:
                if (Find(recentTarget) != null)
                    SelectByGameId(recentTarget, "the recent target key");
                else
                    recentTarget = 0;
                break;
            case KeyAction.AssistTarget when target is { Kind: SpawnKind.Player } friend:
                Send(ActionProtocol.Assist(friend.UniqueId));
                break;
            case KeyAction.FaceTarget when target is { } seen:
                rig?.TurnToward(seen.Position);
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

    static CosCommand PetCommandOf(KeyAction action) => action switch
    {
        KeyAction.RidePet => CosCommand.Ride,
        KeyAction.DismissPet => CosCommand.Unsummon,
        KeyAction.PetFollows => CosCommand.Follow,
        KeyAction.PetAttacks => CosCommand.Attack,
        KeyAction.PetMode => CosCommand.AiMode,
        _ => CosCommand.Window,
    };

    static string? MenuOf(KeyAction action) => action switch
    {
        KeyAction.Party => "#83",
        KeyAction.Community => "#96",
        KeyAction.Help => "system.help",
        KeyAction.AutoPotion => AutoPotionMenu,
        KeyAction.PartyMatching => PartyMatchingMenu,
        KeyAction.Alchemy => AlchemyMenu,
        KeyAction.Academy => "#99",
        _ => null,
    };

    void KeyPage(char page)
    {
        if (pages != null)
            services.MainPopup?.TogglePage(page);
    }

    void UpdateFixedKeys(bool ctrl)
    {
        if (Input.Pressed(Key.F9))
            NextCameraView();
        else if (Input.Pressed(Key.F10))
            services.OpenMenu(MallMenu);
        else if (Input.Pressed(Key.F12))
            ToggleInterface();
        else if (FirstPressed(Key.F1, WeaponSetLayout.SetCount) is >= 0 and var set)
            TapSet(set);
        else if (FirstPressed(Key.D1, WeaponSetLayout.PageSkills) is >= 0 and var number)
            PressNumber(number, ctrl);
    }

    /// <returns>Which of some neighbouring keys went down; −1 for none.</returns>
    static int FirstPressed(Key first, int count)
    {
        for (var i = 0; i < count; i++)
            if (Input.Pressed(first + i))
                return i;
        return -1;
    }

    // With Control, 1 is myself and the others are the party's members.
    void PressNumber(int number, bool ctrl)
    {
        if (!ctrl)
            hud?.Combat?.PressSkill(number);
        else if (number == 0)
            SelectByGameId(me.UniqueId, "Ctrl+1");
        else if (GameIdByName(partyFeature?.QuickMember(number - 1)?.Name) is not 0 and var uid)
            SelectByGameId(uid, $"Ctrl + {number + 1}");
    }

    void NextCameraView()
    {
        const int views = 3;
        if (ZyrOptions.SetViewInUse((ZyrOptions.CameraView + 1) % views))
            ZyrOptionFeature.ShowViewChanged(ZyrOptions.CameraView);
    }

    /// <summary>Hides all panels, or brings back those that showed.</summary>
    void ToggleInterface()
    {
        if (hud == null)
            return;
        if (services.InterfaceHidden)
        {
            foreach (var panel in hiddenByF12)
                if (!panel.Gone)
                    panel.ActiveSelf = true;
            hiddenByF12.Clear();
            SetInterfaceHidden(false);
            return;
        }
        hiddenByF12.Clear();
        foreach (var panel in hud.Root.Children)
        {
            if (!panel.ActiveSelf || panel == hud.LoadingPanel)
                continue;
            panel.ActiveSelf = false;
            // Whether there is a target decides about its own window.
            if (panel != hud.TargetFrame)
                hiddenByF12.Add(panel);
        }
        SetInterfaceHidden(true);
    }

    void SetInterfaceHidden(bool hidden)
    {
        services.InterfaceHidden = hidden;
        hud?.Target?.InterfaceHidden = hidden;
    }

    /// <summary>Windows wait for the hidden interface to come back.</summary>
    bool KeptByF12 => hiddenByF12.Count > 0;

    /// <summary>The window no longer comes back with the interface.</summary>
    void ForgetKeptByF12(SceneObject? window)
    {
        if (window != null)
            hiddenByF12.Remove(window);
    }
}
