namespace ZyrMobile.Stage.World;

/// <summary>The mark above whom a quest leads to.</summary>
[UpdateOrder(late: FrameOrder.HeadMarks)]
public sealed class ZyrQuestLetter : Component
{
    EffectsOverHead pieces = null!;

    /// <summary>What it shows; <see cref="QuestNpcMarks.None"/> for nothing.</summary>
    public byte Kind { get; private set; } = QuestNpcMarks.None;

    /// <summary>The kind above somebody.</summary>
    public static byte Of(ZyrEntity? entity) => entity.Lives() ? entity.Owner.Get<ZyrQuestLetter>()?.Kind ?? QuestNpcMarks.None : QuestNpcMarks.None;

    /// <returns>False when it was so already.</returns>
    public static bool Apply(ZyrEntity? entity, bool show, byte kind, GameData? data)
    {
        var wanted = show ? kind : QuestNpcMarks.None;
        if (!entity.Lives() || Of(entity) == wanted)
            return false;
        var letter = entity.Owner.Get<ZyrQuestLetter>() ?? entity.Owner.Add<ZyrQuestLetter>(letter => letter.pieces = new(entity, "quest letter", all: true));
        letter.Kind = wanted;
        letter.pieces.Clear();
        if (show)
            letter.pieces.Play(QuestNpcMarks.EffectSet(kind), data);
        return true;
    }

    protected override void LateUpdate() => pieces.Place();
    protected override void Destroyed() => pieces.Clear();
}
