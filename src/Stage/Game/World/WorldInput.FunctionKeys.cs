using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Stage.Game;

// What F1 to F12 do. Nobody can bind them.
public sealed partial class WorldInput
{
    const string MallMenu = "#9";

    void PressFunctionKeys()
    {
        if (Input.Pressed(Key.F9))
            NextCameraView();
        else if (Input.Pressed(Key.F10))
            services.OpenMenu(MallMenu);
        else if (Input.Pressed(Key.F12))
            hidden.Toggle();
        else if (FirstPressed(Key.F1, WeaponSetLayout.SetCount) is >= 0 and var set)
            TapSet?.Invoke(set);
    }

    /// <returns>Which of some neighbouring keys went down; −1 for none.</returns>
    static int FirstPressed(Key first, int count)
    {
        for (var i = 0; i < count; i++)
            if (Input.Pressed(first + i))
                return i;
        return -1;
    }

    static void NextCameraView()
    {
        const int views = 3;

        if (ZyrOptions.SetViewInUse((ZyrOptions.CameraView + 1) % views))
            ZyrOptionFeature.ShowViewChanged(ZyrOptions.CameraView);
    }
}
