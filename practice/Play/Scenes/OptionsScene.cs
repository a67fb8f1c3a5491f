/*
 * Opens the option window over a loading picture and taps through its three tabs with scripted
 * mouse input. Build sets up files, textures and the HUD root, then toggles either the small
 * settings window or the full option feature. Step presses a tab in one frame and lets go two
 * frames later, once in every 30 frames, so that each page is open by the next picture.
 */
using System.Globalization;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Stage;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>The option window's pages. What it shows is the windows' scale, or "small" for the window that stands in for it.</summary>
public sealed class OptionsScene : PlayScene
{
    static readonly string[] tabs = ["Sound", "Keys", "Game"];

    EngineHost host = null!;

    public override string Name => "options";
    public override string Shows => "the option window, one page after the other";
    public override IReadOnlyList<int> Pictures => [20, 50, 80, 110];

    public override void Build(EngineHost host, PlayOptions options)
    {
        this.host = host;
        // The root comes first, as the files and texture reader below are taken from ClientFiles.
        ClientFiles.Root = PracticeFolder.Original();
        var files = ClientFiles.Files;
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var hud = ZyrUi.Fill(ZyrUi.Rect((UiRect)ZyrUi.CreateCanvas("Canvas").Transform, "Hud"));
        hud.Owner.Add<Picture>(static picture => picture.Texture = ZyrUiTextures.Get(@"interface\loading\loading_europe_1.ddj"));
        if (options.What == "small")
        {
            new ZyrSettingsWindow(hud).Toggle();
            return;
        }
        // WHAT sets the HUD's scale, held between 0.5 and 4; text that isn't a number gives 1.25.
        new ZyrOptionFeature().Attach(new()
        {
            HudRoot = hud,
            Ui = ZyrMobile.Formats.InterfaceRegistry.Shared(files),
            HudScale = float.TryParse(options.What, CultureInfo.InvariantCulture, out var scale) ? Math.Clamp(scale, 0.5f, 4) : 1.25f,
            Data = new() { Names = TextTable.Load(files, TextFiles.UiSystem) },
        }, new PacketRouter());
        ZyrOptionFeature.ToggleCurrent();
    }

    public override void Step(int frame)
    {
        // Presses at frames 25, 55 and 85 and releases at 27, 57 and 87, so picture 20 shows the
        // first state and 50, 80 and 110 the three tabs. At frame 115 the index 3 ends the series.
        // A tab that isn't found, or has no tap point, gets no press.
        if (frame % 30 == 25 && frame / 30 < tabs.Length && Finder.Find(tabs[frame / 30]) is { } tab && Finder.TapPoint(tab) is { } point)
            host.Window.Script.MouseButton(point, down: true);
        else if (frame % 30 == 27 && frame / 30 < tabs.Length)
            host.Window.Script.MouseButton(Input.Mouse, down: false);
    }
}
