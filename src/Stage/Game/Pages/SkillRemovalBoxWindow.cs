using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Asks how many levels to give back, and shows what that brings and costs.</summary>
/// <param name="isNpc">Somebody does it for gold.</param>
public sealed class SkillRemovalBoxWindow(WindowContext window, PagesContext context, WithdrawGoldRows goldRows, bool isNpc)
    : FramedBox(window, "Skill removal box", 300, isNpc ? 244 : 208)
{
    const string Prefix = "GDR_SKLRB_";

    static readonly string[] goldControls = ["NEEDMONEY", "CURRENTMONEY", "TEXT_NEEDMONEY", "TEXT_CURRENTMONEY", "TEXT_NEEDMONEY_GOLD", "TEXT_CURRENTMONEY_GOLD"];

    SkillEditProtocol.RemovalBox levels = new(0, 0, 0);
    Picture? icon, potionIcon;
    TreeSkill? skill;
    uint id, potionId;

    protected override bool Asks => true;
    protected override string LayoutFile => "ifskillremovalbox.txt";
    protected override long Revision => context.World?.Inventory?.Changes ?? 0;

    public void OpenSkill(RefObject potion, TreeSkill skill, int limit)
    {
        this.skill = skill;
        // The answer names the first level both when that is left and when nothing is: the last one goes by itself.
        Ask(potion, skill.Id, skill.Level, Math.Min(limit, Math.Max(1, skill.Level - 1)), context.Text("UIIT_STT_CIRCULATION_WITHDRAW_SKILL_WND", "Skill Window"),
            IconFile.Of(skill.Icon), context.Text(skill.NameKey, skill.Code));
    }

    public void OpenMastery(RefObject potion, MasteryInfo mastery, int level, int limit)
    {
        skill = null;
        Ask(potion, mastery.Id, level, limit, context.Text("UIIT_STT_CIRCULATION_WITHDRAW_MASTERY_WND", "Mastery Window"),
            mastery.Icon, context.Text(mastery.NameKey, $"#{mastery.Id}"));
    }

    protected override void Built(PcWindow window)
    {
        icon = PageKit.Picture(window[Prefix + "SKILLICON"] ?? window.Root, "Icon");
        potionIcon = PageKit.Picture(window[Prefix + "WITHDRAWICON"] ?? window.Root, "Potion");
        var buttonY = isNpc ? 212 : 167;
        Move("BGTILE", 16, 40, 268, isNpc ? 188 : 152);
        Move("BTN_OK", 77, buttonY, 76, 24);
        Move("BTN_CANCEL", 158, buttonY, 76, 24);
        foreach (var control in goldControls)
            window.Find(Prefix + control)?.Owner.ActiveSelf = isNpc;
        window.Use(Prefix + "BTN_OK", Confirm);
        window.Use(Prefix + "BTN_CANCEL", Close);
        window.Use(Prefix + "BTN_DOWNGRADE", () => Change(levels.TakeOneMore()));
        window.Use(Prefix + "BTN_RECOVER", () => Change(levels.GiveOneBack()));

        void Move(string control, int x, int y, int width, int height) => PcLayoutBuilder.Move(window.Find(Prefix + control), x, y, width, height, window.Scale);
    }

    protected override void Redraw(PcWindow window)
    {
        window.Button(Prefix + "BTN_DOWNGRADE")?.Interactable = levels.CanTakeMore;
        window.Button(Prefix + "BTN_RECOVER")?.Interactable = levels.CanGiveBack;
        Say("TARGETLEVEL", Level(levels.Target));
        Say("WITHDRAWED_LEVEL", $"{levels.Taken}");
        var points = skill == null ? SkillWithdrawal.MasteryPointsBack(levels.Current, levels.Taken, context.Levels.MasteryCost)
            : context.Tree is { } tree ? SkillWithdrawal.SkillPointsBack(tree, skill, levels.Taken) : 0;
        Say("TOTALPOINT", (isNpc ? SkillWithdrawal.NpcPointsShown(points) : points).ToString(CultureInfo.InvariantCulture));
        if (!isNpc)
            return;
        var levelGold = goldRows.Of(context.Me?.Level ?? 0);
        var cost = skill == null ? SkillWithdrawal.MasteryGoldCost(levels.Current, levels.Taken, levelGold)
            : context.Tree is { } known ? SkillWithdrawal.SkillGoldCost(known, skill, levels.Taken, levelGold) : 0;
        Say("NEEDMONEY", GoldText.Format(cost));
        Say("CURRENTMONEY", GoldText.Format(context.World?.Inventory?.Gold ?? 0));

        void Say(string control, string text) => window.SetText(Prefix + control, text);
    }

    void Ask(RefObject potion, uint id, int level, int limit, string title, string? picture, string name)
    {
        var count = SkillWithdrawal.PotionCount(context.World?.Inventory, potion.Id);
        (this.id, potionId, levels) = (id, potion.Id, new((byte)Math.Clamp(level, 0, byte.MaxValue), limit, count));
        Open();
        if (Window is not { } window)
            return;
        window.SetText("Title", title);
        PageKit.Show(icon, picture);
        PageKit.Show(potionIcon, IconFile.Of(potion.IconPath));
        window.SetText(Prefix + "SKILLNAME", name);
        window.SetText(Prefix + "CURRENTLEVEL", Level(levels.Current));
        var most = isNpc ? $" / {potion.Item?.MaxStack ?? 0}" : "";
        window.SetText(Prefix + "WITHDRAW_POTION", $"{context.Text(potion.NameStrId, potion.CodeName)} {count}{most} {context.Text("UIIT_STT_UNIT", "Unit")}");
    }

    void Change(bool changed)
    {
        if (changed)
            Changed();
    }

    void Confirm()
    {
        if (!levels.CanSend || potionId == 0 || id == 0)
            return;
        // Before the server gives the points back: whatever is raised by itself would take them for the same level.
        ZyrPagesFeature.Current?.StopRaising(skill?.Mastery ?? id);
        Context.Send(skill == null ? SkillEditProtocol.WithdrawMastery(potionId, id, levels.Target) : SkillEditProtocol.WithdrawSkill(potionId, id, levels.Target));
        Close();
    }

    string Level(int level) => $"{context.Text("UIIT_STT_LEVEL_LV", "Lv")} {level}";
}
