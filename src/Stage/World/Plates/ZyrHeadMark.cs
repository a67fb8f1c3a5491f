using ZyrMobile.Stage.Game;

namespace ZyrMobile.Stage.World;

/// <summary>The mark above a head: a cape in free fights, a war of guilds, a helper, or what a feature lays over it.</summary>
public sealed class ZyrHeadMark : Component
{
    EffectsOverHead pieces = null!;
    ZyrEntity owner = null!;
    GameData? data;
    uint id;
    string? overlay, drawn;
    IReadOnlyList<VisualChangeRow>? looks;

    /// <summary>Shows no swords over fighting players.</summary>
    public static bool HidePvpSwords { get; set; }
    /// <summary>Another effect for a mark, by what somebody wears.</summary>
    public static Func<ZyrEntity, uint, string?>? SuitOf { get; set; }

    /// <param name="id">0 for none.</param>
    public static void Put(ZyrEntity? entity, uint id, GameData? data)
    {
        if (!entity.Lives() || Of(entity, add: id != 0) is not { } mark)
            return;
        (mark.id, mark.data) = (id, data ?? mark.data);
        // Who wants to see no swords keeps what was there; a suit may still come for them.
        if (mark.overlay == null && mark.SetOfId() is var set && (set != null || !mark.HidesSwords))
            mark.Draw(set);
    }

    /// <summary>Shows an effect in place of the mark; null brings the mark back.</summary>
    public static void PutOverlay(ZyrEntity? entity, string? set, GameData? data)
    {
        if (!entity.Lives() || Of(entity, add: set != null) is not { } mark)
            return;
        mark.data = data ?? mark.data;
        if (mark.overlay == set)
            return;
        mark.overlay = set;
        mark.Draw(set ?? mark.SetOfId());
    }

    /// <summary>Capes may look otherwise now.</summary>
    public static void Refresh(ZyrEntity? entity)
    {
        if (!entity.Lives() || Of(entity, add: false) is not { overlay: null } mark || !FreePvpProtocol.IsCapeMark(mark.id))
            return;
        var set = mark.SetOfId();
        if (set != mark.drawn)
            mark.Draw(set);
    }

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.HeadMark);
        pieces.Place();
    }

    protected override void Destroyed() => pieces.Clear();

    static ZyrHeadMark? Of(ZyrEntity entity, bool add) =>
        entity.Owner.Get<ZyrHeadMark>() ?? (add ? entity.Owner.Add<ZyrHeadMark>(mark => (mark.owner, mark.pieces) = (entity, new(entity, "head mark"))) : null);

    static string? Suit(ZyrEntity entity, uint id)
    {
        try
        {
            return SuitOf?.Invoke(entity, id);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] choosing a head mark", failure);
            return null;
        }
    }

    bool HidesSwords => HidePvpSwords && owner.Kind == SpawnKind.Player && BrenxWorldSwitches.IsPvpSwordsMark(id);

    string? SetOfId() => id == 0 ? null : Suit(owner, id) ?? (HidesSwords ? null : FreePvpProtocol.MarkSet(id));

    void Draw(string? set)
    {
        pieces.Clear();
        if (set != drawn)
        {
            // Some marks also put something on their bearer.
            ZyrSkillLooks.TakeOff(data, owner, looks, quiet: false);
            looks = ZyrSkillLooks.Put(data, owner, set);
        }
        drawn = set;
        pieces.Play(set, data);
    }
}
