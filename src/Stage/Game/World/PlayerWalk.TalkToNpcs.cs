using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Walking up to NPCs and gates to talk to them. Visits to stalls begin in StallFeature.Visiting, and walk up the same way.
public sealed partial class PlayerWalk
{
    const double LongestVisit = 20;

    /// <summary>To whom I walk, and what for. An earlier walk may go on until the server lets me set out.</summary>
    (uint Uid, bool ToStall, double Since, bool HasSetOut) visit;

    /// <summary>Walks up to an NPC, guard or gate, then talks to him.</summary>
    public void TalkTo(ZyrEntity talker)
    {
        var isGate = talker.Kind == SpawnKind.Portal;
        if (my.Figure is not { Gone: false } me || !isGate && targeting.Awaited != 0)
            return;
        services.RaiseTalkLeft();
        var way = me.Position - talker.Position;
        var distance = way.Length();
        if (distance <= NpcTalkRules.TalkReach(isGate))
        {
            BeginTalk(talker);
            return;
        }
        services.NpcWindow?.GroundTapped();
        if (StandsUp())
            return;
        var stop = NpcTalkRules.WalkStop(isGate, Random.Shared.NextSingle());
        WalkUpTo(talker, talker.Position + way * (stop / distance), toStall: false);
    }

    /// <summary>The player turned to somebody near. A way that leads him by itself would take him off again.</summary>
    public void LeaveWay()
    {
        // Whoever was tapped from afar has ended it already.
        if (!services.AutoPathBusy)
            return;
        TakenOver?.Invoke("a tap on somebody near");
        StandStill();
    }

    void WalkUpTo(ZyrEntity host, Vector3 point, bool toStall)
    {
        land.Ring?.ShowAt(point);
        TapWalk(point);
        visit = (host.UniqueId, toStall, Clock.Time, HasSetOut: line.Offline);
    }

    void BeginTalk(ZyrEntity talker)
    {
        visit = default;
        // A talk that is about to end is asked for anew.
        if (services.NpcWindow?.TalksTo == talker.UniqueId && !services.NpcService.IsLeft)
            return;
        // A run that goes on by itself would leave the talk behind.
        EndAutoRun();
        targeting.Select(talker, "a talk");
        if (line.Offline)
            services.NpcWindow?.Open(talker);
    }

    /// <summary>On a slow line he walks off before the talk opens.</summary>
    void LeaveAwaitedTalk()
    {
        if (people.Find(targeting.Awaited) is not { Kind: SpawnKind.Npc or SpawnKind.Portal } talker)
            return;
        targeting.ForgetAwaited();
        services.NpcService.EndUnopened(talker.UniqueId);
    }

    // He has come to a stand near whom he wanted to see.
    void TickVisit()
    {
        if (visit.Uid == 0)
            return;
        var host = people.Find(visit.Uid);
        if (host == null && !visit.ToStall || my.Figure is not { Gone: false, Dead: false, Sitting: false } || Clock.Time - visit.Since > LongestVisit)
            visit = default;
        else if (!visit.HasSetOut || my.Mover!.WalkKind != WalkKind.None)
            return;
        else if (visit.ToStall)
        {
            // Whoever has gone by now is the server's to tell.
            line.Send(StallProtocol.Visit(visit.Uid));
            visit = default;
        }
        else
            BeginTalk(host!);
    }
}
