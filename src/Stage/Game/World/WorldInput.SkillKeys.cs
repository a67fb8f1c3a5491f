namespace ZyrMobile.Stage.Game;

// The numbers use the skills beside the attack button. Nobody can bind them.
public sealed partial class WorldInput
{
    void PressSkillKeys()
    {
        if (FirstPressed(Key.D1, WeaponSetLayout.PageSkills) is >= 0 and var number)
            PressNumber(number);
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
}
