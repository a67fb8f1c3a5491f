using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Stage.Game;

// Keys that nobody can bind: F1 to F12, and the numbers.
public sealed partial class WorldInput
{
    const string MallMenu = "#9";

    void PressFixedKeys()
    {
        if (Input.Pressed(Key.F9))
            NextCameraView();
        else if (Input.Pressed(Key.F10))
            services.OpenMenu(MallMenu);
        else if (Input.Pressed(Key.F12))
            hidden.Toggle();
        else if (FirstPressed(Key.F1, WeaponSetLayout.SetCount) is >= 0 and var set)
            TapSet?.Invoke(set);
        else if (FirstPressed(Key.D1, WeaponSetLayout.PageSkills) is >= 0 and var number)
            PressNumber(number);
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
    void PressNumber(int number)
    {
        if (!Input.Held(Key.Control))
            hud.Combat?.PressSkill(number);
        else if (number == 0)
            targeting.SelectByGameId(my.UniqueId, "Ctrl+1");
        else if (services.QuickMember?.Invoke(number - 1) is { } member)
            targeting.SelectMember(member);
    }

    static void NextCameraView()
    {
        const int views = 3;

        if (ZyrOptions.SetViewInUse((ZyrOptions.CameraView + 1) % views))
            ZyrOptionFeature.ShowViewChanged(ZyrOptions.CameraView);
    }
}
