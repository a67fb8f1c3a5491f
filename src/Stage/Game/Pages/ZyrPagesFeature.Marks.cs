using KestravaSecurityApi;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The marks over players' heads.
public sealed partial class ZyrPagesFeature
{
    readonly HeadMarks marks = new();

    /// <summary>What a player's head mark depends on.</summary>
    /// <param name="Cape">Team in free fights, 0 and 255 for none.</param>
    /// <param name="JobState">4 without a job suit.</param>
    public readonly record struct MarkInputs(byte MarkFlags, byte Cape, byte JobState, bool GuildAtWar);

    /// <summary>False for somebody of whom nothing is known.</summary>
    public Func<ZyrEntity?, (bool Found, MarkInputs Inputs)>? MarkInputsOf { get; set; }
    public Action<ZyrEntity, bool>? ShowBeginner { get; set; }

    /// <summary>The marks over the player's own head.</summary>
    public byte MyMarkByte => World.Me is { } me ? PlayerMarkByte.Mine(me.AutoInvestExp, marks.Bits(me.UniqueId, 0)) : (byte)0;

    void HandleMarks() => Observe(ActionProtocol.MarkAnswer, OnMarks);

    // What makes a mark has no notice of its own: everybody in sight is looked at.
    void SweepMarks()
    {
        if (MarkInputsOf == null)
            return;
        var war = FortressWarHere;
        marks.Begin();
        var around = World.Entities;
        for (var i = 0; i < around.Count; i++)
            if (around[i].Kind == SpawnKind.Player)
                SweepMark(around[i], war);
        if (World.Player is { } me)
            SweepMark(me, war);
        marks.End();
    }

    void SweepMark(ZyrEntity entity, bool war)
    {
        var isMe = entity == World.Player;
        if (InputsOf(entity) is { } inputs && marks.Look(entity.UniqueId, inputs.MarkFlags, inputs.Cape, JobSuitRules.InJob(inputs.JobState),
                inputs.GuildAtWar, isMe && pvp.Request != 0, war) is { } mark)
            PutMark(entity, mark);
    }

    MarkInputs? InputsOf(ZyrEntity entity) =>
        Handlers.Ask(MarkInputsOf, entity, default, "to tell what a player's mark depends on") is { Found: true, Inputs: var inputs } ? inputs : null;

    void PutMark(ZyrEntity? entity, uint mark)
    {
        try
        {
            ZyrHeadMark.Put(entity, mark, World.Data);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] a head mark could not be put", failure);
        }
    }

    void OnMarks(Packet packet)
    {
        if (!ActionProtocol.ReadMark(packet, out var uid, out var now) || World.Find(uid) is not { Kind: SpawnKind.Player } entity)
            return;
        var isBeginner = (now & PlayerMarkByte.Beginner) != 0;
        if (entity == World.Player && World.Me is { } me)
        {
            var changed = (me.AutoInvestExp & PlayerMarkByte.Beginner) != 0 != isBeginner;
            me.AutoInvestExp = now;
            if (changed)
                ShowBeginner?.Invoke(entity, isBeginner);
        }
        else if (InputsOf(entity) is { } inputs && marks.Tell(uid, inputs.MarkFlags, now))
            ShowBeginner?.Invoke(entity, isBeginner);
    }
}
