namespace ZyrMobile.Data;

/// <summary>What stands over the world, in the order in which it gets its room: whoever comes later gives way.</summary>
public enum ScreenPlace
{
    /// <summary>What hands and eyes look for at the same spot: it never moves.</summary>
    Stick, Attack, Minimap, TopButtons, Vitals,

    /// <summary>Below the vitals: what folds out there.</summary>
    Figures,

    /// <summary>Whom the player looks at, and what works on himself.</summary>
    Buffs, Target,

    /// <summary>At the screen's right. A click on an icon there may open scores: those give way, so that the next click finds its icon, too.</summary>
    PetPortraits, PetOrders, Clock, AlarmIcons, Scores, FortressHeart, Equipment, Quests,

    /// <summary>At its left.</summary>
    Party,

    /// <summary>Who hurts a great monster, at either side.</summary>
    Damage,

    /// <summary>What is said, at the right and at the left.</summary>
    Messages, Chat,

    /// <summary>In the middle, for a while.</summary>
    Letters, WayBar, CastingBar, Notice, AreaName,
}
