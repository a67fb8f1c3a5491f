using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>Everything that lies over the world, filled as in a fight, over a picture of the land.</summary>
public sealed class HudScene : PlayScene
{
    static readonly string[] icons = ["sword", "bow", "shield", "cape", "potion", "arrows"];

    ZyrHud hud = null!;
    ZyrUnderBar bar = null!;
    RegionBannerView banner = null!;

    public override string Name => "hud";
    public override string Shows => "the bars, the stick, banners and the menu around the world; \"bar\" shows the lower bar instead of the big controls";
    public override IReadOnlyList<int> Pictures => [40, 80];

    public override void Build(EngineHost host, PlayOptions options)
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var texts = TextTable.Load(ClientFiles.Files, TextFiles.UiSystem);
        var canvas = (UiRect)ZyrUi.CreateCanvas("Canvas").Transform;
        ZyrUi.Fill(ZyrUi.Rect(canvas, "Land")).Owner.Add<Picture>(static land =>
            (land.Texture, land.TakesTouches) = (ZyrUiTextures.Get(@"interface\loading\loading_europe_1.ddj"), false));

        hud = ZyrHud.Build(canvas, new(static _ => true, None, None, None, None, None, None, None, None, None));
        hud.UseTexts(texts.Get);
        bar = ZyrUnderBar.Build((UiRect)hud.Root.Transform, key => texts.Get(key), ZyrHud.Scale)!;
        bar.SetExperience(12, 0.4567, 130, 7);
        SkillInfo?[] skills = [.. icons.Take(4).Select(static (icon, i) => new SkillInfo { Id = (uint)i + 1, IconPath = $@"item\vale\{icon}.ddj", ReuseDelayMs = 90_000 })];
        bar.SetSkills(skills, bar.StartCooldown);
        if (options.What != "bar")
            hud.UseCombatPanel(bar);
        else
            hud.Combat!.Root.Owner.ActiveSelf = false;
        hud.Combat!.SetSkills(skills, hud.Combat.StartCooldown);
        hud.Combat.StartCooldown(skills[1]!);
        hud.Combat.ShowItem(0, ZyrUiTextures.Get(@"icon\item\vale\potion.ddj"), 30, new());
        hud.Combat.HideObjectToggled = () => hud.Combat.SetHideObject(isHidden = !isHidden);
        banner = RegionBannerView.Build((UiRect)hud.Root.Transform, ZyrHud.SharedRegistry, ZyrHud.Scale);
    }

    bool isHidden;

    public override void Step(int frame)
    {
        hud.Tick();
        hud.Combat!.Tick();
        bar.Tick();
        if (frame == 2)
        {
            banner.Show(new("Reedham", "A village by the lake", "Held by Heron (Ada)"));
            bar.Press(2);
        }
        if (frame == 45)
        {
            hud.ShowNotify(NotifyKind.Notice, "The ferry leaves in ten minutes.");
            hud.ShowNotify(NotifyKind.Warning, "Your bag is full.");
            hud.ShowNotify(NotifyKind.Quest, "Wolves hunted: 3 of 10");
            bar.Click("#4");
        }
    }

    static void None() { }
}
