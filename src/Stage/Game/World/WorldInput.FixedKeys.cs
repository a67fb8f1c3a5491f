using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Stage.Game;

// What the keys do that nobody can bind. Which ones they are stands in OptionSet.Keys.
public sealed partial class WorldInput
{
    const string MallMenu = "#9";

    static readonly Key cameraKey = OptionWindow.KeyOf(OptionSet.CameraKey), mallKey = OptionWindow.KeyOf(OptionSet.MallKey),
        hideKey = OptionWindow.KeyOf(OptionSet.HideInterfaceKey),
        firstSkillKey = OptionWindow.KeyOf(OptionSet.FirstSkillKey), firstSetKey = OptionWindow.KeyOf(OptionSet.FirstWeaponSetKey);

    void PressFixedKeys()
    {
        if (Input.Pressed(cameraKey))
            NextCameraView();
        else if (Input.Pressed(mallKey))
            services.OpenMenu(MallMenu);
        else if (Input.Pressed(hideKey))
            hidden.Toggle();
        else if (FirstPressed(firstSetKey, WeaponSetLayout.SetCount) is >= 0 and var set)
            TapSet?.Invoke(set);
        else if (FirstPressed(firstSkillKey, WeaponSetLayout.PageSkills) is >= 0 and var number)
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
