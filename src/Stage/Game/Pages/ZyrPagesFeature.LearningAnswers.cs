using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What the server answers when the player spends his points.
public sealed partial class ZyrPagesFeature
{
    /// <summary>No longer raises a mastery and its skills by itself.</summary>
    public void StopRaising(uint mastery) => autoUp?.Stop(mastery);

    void HandleLearning()
    {
        On(StatProtocol.StrengthResponse, OnStatRaised);
        On(StatProtocol.IntellectResponse, OnStatRaised);
        On(SkillLearnProtocol.LearnSkillResponse, OnSkillLearned);
        On(SkillLearnProtocol.RaiseMasteryResponse, OnMasteryRaised);
    }

    void OnStatRaised(Packet packet)
    {
        var success = false;
        try
        {
            var result = StatProtocol.ReadResult(packet);
            success = result.Success;
            if (StatProtocol.Apply(result, World.Me))
                RefreshShown();
        }
        finally
        {
            autoUp?.StatReply(success);
        }
    }

    void OnSkillLearned(Packet packet)
    {
        const byte hotkeySkill = HotkeyProtocol.KindSkill;

        var result = Read(packet, SkillLearnProtocol.ReadSkillLearned, ok => autoUp?.SkillReply(ok));
        if (!result.Success)
        {
            TellRefusal(result.Error, SkillLearnProtocol.SkillErrorKey(result.Error));
            return;
        }
        var places = SkillLearnProtocol.SlotsOfLevelBelow(World.Me, context.Tree, result.Id);
        SkillLearnProtocol.ApplyLearned(World.Me, context.Tree, result.Id);
        foreach (var place in places)
            context.PutOnBar(place, hotkeySkill, result.Id);
        RefreshShown();
    }

    void OnMasteryRaised(Packet packet)
    {
        var result = Read(packet, SkillLearnProtocol.ReadMasteryRaised, ok => autoUp?.MasteryReply(ok));
        if (!result.Success)
        {
            TellRefusal(result.Error, SkillLearnProtocol.MasteryErrorKey(result.Error));
            return;
        }
        SkillLearnProtocol.ApplyMastery(World.Me, result.Id, result.Level);
        RefreshShown();
    }

    /// <summary>Whoever waits for an answer goes on, also after one that can't be read.</summary>
    SkillLearnProtocol.LearnResult Read(Packet packet, Func<Packet, SkillLearnProtocol.LearnResult> read, Action<bool> answered)
    {
        box?.Unlock();
        SkillLearnProtocol.LearnResult result = default;
        try
        {
            return result = read(packet);
        }
        finally
        {
            answered(result.Success);
        }
    }

    void TellRefusal(ushort code, string? key)
    {
        ZyrErrorLog.Refusal("skill learn", code);
        if (!string.IsNullOrEmpty(key))
            World.Notice(context.Text(key, ""));
    }
}
