/*
 * Leads players through errands: talks with NPCs, counting of kills and visits, time limits,
 * rewards, and the marks over NPCs' heads. A talk is a chain of pages; Say stores what the next
 * answer shall do, and the Talk handler takes that step out and runs it. Progress itself lives in
 * each character's QuestLog, while this class keeps only the open talk and the marks already told.
 * After a change to the log, Tell reports the errand and Mark sends the differences in marks, so
 * the log has to be changed first.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Talks about errands, and what becomes of those. The server counts, and believes nobody's word.</summary>
sealed class QuestAnswers(Village village, Fights fights, ServerSwitches switches) : ISubject
{
    /// <summary>
    /// Some numbers coincide and mean different things by their place in a packet: Refused, Yes and
    /// BagFull are all 2. Answers to a list count from FirstOfList, so 5 is its first errand and 6
    /// its second.
    /// </summary>
    const byte Accepted = 1, Refused = 2, Yes = 2, FirstOfList = 5, MayNot = 4, BagFull = 2;
    /// <summary>
    /// These go to the client as the kinds of marks. Their size is not their rank: New is the
    /// lowest number, yet it outranks Going in Mark.
    /// </summary>
    const byte New = 0, Going = 2, Ready = 3;

    /// <summary>What the next answer of somebody does, by its number.</summary>
    readonly Dictionary<PracticeCharacter, Action<byte>> talks = [];

    /// <summary>The marks that somebody has been told of.</summary>
    readonly Dictionary<PracticeCharacter, Dictionary<uint, byte>> marks = [];

    /// <summary>
    /// Has to run once only, because it also subscribes to the kills.
    /// </summary>
    public void AddTo(PacketServer server)
    {
        fights.Slain += Slain;
        server.OnPlayer(QuestProtocol.Talk, (_, who, request) =>
        {
            // The step is taken out before it runs, because it may store the next one through Say;
            // removing it afterwards would lose that. An answer that nobody waits for is ignored.
            if (talks.Remove(who, out var next))
                next(request.ReadUInt8());
        });
        server.OnPlayer(QuestProtocol.RewardRequest, static (client, who, request) =>
        {
            var id = request.ReadUInt32();
            // An errand that he is not on and one that is not fulfilled get the same refusal.
            // Otherwise the offer follows, and Reward checks everything again when the choice
            // comes.
            if (who.Errands.All.FirstOrDefault(run => run.Errand.Id == id) is not { IsFulfilled: true } run)
            {
                client.Send(QuestProtocol.RewardResponse, Refused, 1, 0);
                return;
            }
            client.Send(QuestProtocol.RewardResponse, Accepted);
            Offer(client, run.Errand);
        });
        server.OnPlayer(QuestProtocol.RewardChoice, Reward);
        server.OnPlayer(QuestProtocol.AbandonRequest, (client, who, request) =>
        {
            var id = request.ReadUInt32();
            // Drop is false when he is not on this errand. A dropped one is not counted as done,
            // so Mark may show it as new at its giver again.
            if (!who.Errands.Drop(id))
            {
                client.Send(QuestProtocol.AbandonResponse, Refused, MayNot);
                return;
            }
            client.Send(QuestProtocol.AbandonResponse, Accepted);
            Tell(client, QuestUpdate.Removed, id);
            Mark(client, who);
        });
    }

    /// <summary>He has come, and learns who waits for him.</summary>
    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        // An empty book makes Mark send each wanted mark anew, instead of leaving out those told
        // on an earlier visit.
        marks[who] = [];
        Mark(client, who);
    }

    /// <summary>Time passes, and bread gets cold. Whoever has brought it may take his time over the reward.</summary>
    public void Live()
    {
        // A run without a limit has no EndsAt, and comparing null with a time is false, so it is
        // never late. The late ones are gathered first, so that Drop does not change the log while
        // it is being read.
        foreach (var client in village.Players())
            foreach (var late in client.Character!.Errands.All.Where(static run => !run.IsFulfilled && run.EndsAt < ServerTime.UtcNow).ToList())
            {
                client.Character.Errands.Drop(late.Errand.Id);
                Tell(client, QuestUpdate.Removed, late.Errand.Id);
                Mark(client, client.Character);
            }
    }

    /// <summary>What an errand is at an NPC, as the marks over their heads have it; null when he has nothing to do with it now.</summary>
    static byte? At(uint npc, PracticeCharacter who, Errand errand) => who.Errands.Find(errand) is { } run
        ? run.Next == npc ? Ready : errand.Giver == npc ? Going : null
        : errand.Giver == npc && who.Level >= errand.Level && who.Errands.IsOpen(errand) ? New : null;

    /// <summary>An NPC begins to talk.</summary>
    public void Begin(ServerClient client, PracticeCharacter who, Creature npc)
    {
        // What he brings stands first, and each line says how far he is.
        var open = Errand.All.Select(errand => (Errand: errand, State: At(npc.Body, who, errand))).Where(static each => each.State != null).OrderByDescending(static each => each.State == Ready).ToList();
        // Ready ones were sorted to the front, so the first entry alone tells whether this NPC
        // awaits him.
        var mood = open.Count == 0 ? "IDLE" : open[0].State == Ready ? "AWAITS" : "TASKS";
        // The leading NPC_ is cut from the code: an NPC_SMITH with nothing to say would give
        // SN_TALK_SMITH_IDLE.
        var page = Page(QuestTalk.List, $"SN_TALK_{Errand.CodeOf(npc.Body)["NPC_".Length..]}_{mood}");
        // One more than the errands, for the closing line that is written after them.
        page.WriteUInt8(open.Count + 1);
        foreach (var (errand, state) in open)
            page.WriteAscii(errand.Says(state switch { New => "NEW", Going => "GOING", _ => errand.Ends == npc.Body ? "GIVE" : "BRING" }));
        page.WriteAscii(QuestProtocol.MaxQuestKey);
        // Answer 5 picks entry 0. A number below 5 or past the last errand, such as that of the
        // closing line, finds no entry, and the talk ends without another page.
        Say(client, who, page, answer =>
        {
            if (open.ElementAtOrDefault(answer - FirstOfList).Errand is { } errand)
                Discuss(client, who, npc, errand);
        });
    }

    /// <summary>
    /// The log is asked again here, since it may have changed while the list was open. Not begun
    /// leads to the questions, ready to end here to the reward, a visit on the way to a count, and
    /// anything else to a word of patience.
    /// </summary>
    void Discuss(ServerClient client, PracticeCharacter who, Creature npc, Errand errand)
    {
        var run = who.Errands.Find(errand);
        if (run == null)
            Ask(1);
        else if (run.IsFulfilled && errand.Ends == npc.Body || errand is { Count: 0 } && errand.Goal == errand.Ends && run.Next == npc.Body)
        {
            // When the goal is also the end, this visit itself fulfils the errand and lifts the
            // count from 0 to 1. A finished hunt of 5 keeps its 5.
            run.Count = Math.Max(run.Count, 1);
            Offer(client, errand);
        }
        else if (run.Next == npc.Body)
        {
            // Only a visit whose errand ends elsewhere comes here. One visit fulfils it, so Next
            // turns to the NPC where it ends, and the update and marks below already say so.
            run.Count++;
            Tell(client, QuestUpdate.Changed, errand.Id, run);
            Mark(client, who);
            Conclude("AT");
        }
        else
            Conclude("WAIT");

        // With Asks at 3, pages 1 and 2 go on whatever the answer is, and only page 3 takes a yes
        // or no.
        void Ask(int number)
        {
            var isLast = number == errand.Asks;
            Say(client, who, Page(isLast ? QuestTalk.YesNo : QuestTalk.Next, errand.Says($"ASK_{number}")), answer =>
            {
                if (!isLast)
                    Ask(number + 1);
                else if (answer != Yes)
                    Conclude("NO");
                else
                {
                    // The switch replaces a limit but never creates one: with the switch at 30, an
                    // errand of 600 seconds gets 30 and one without a limit stays without. A
                    // switch of 0 leaves the errand's own time.
                    var seconds = errand.Seconds > 0 && switches.QuestSeconds > 0 ? switches.QuestSeconds : errand.Seconds;
                    Tell(client, QuestUpdate.Added, errand.Id, who.Errands.Begin(errand, seconds));
                    Mark(client, who);
                    Conclude("YES");
                }
            });
        }

        void Conclude(string what) => Say(client, who, Page(QuestTalk.Confirm, errand.Says(what)), _ =>
        {
            // The errand just discussed is left out, so refusing it does not bring the same list
            // back at once. Errands that are merely going do not keep the talk open either.
            if (HasMore(who, npc, errand))
                Begin(client, who, npc);
            else
                client.Send(NpcProtocol.CloseResponse, Accepted);
        });
    }

    /// <summary>Whether somebody waits for him, or has another errand for him, than the one that they have just talked about.</summary>
    static bool HasMore(PracticeCharacter who, Creature npc, Errand discussed) => Array.Exists(Errand.All, errand => errand != discussed && At(npc.Body, who, errand) is Ready or New);

    static void Offer(ServerClient client, Errand errand)
    {
        var offer = new Packet(QuestProtocol.RewardOffer);
        offer.WriteUInt32(errand.Id);
        offer.WriteUInt8(0);
        offer.WriteAscii(errand.Says("DONE"));
        client.Send(offer);
    }

    void Reward(ServerClient client, PracticeCharacter who, Packet request)
    {
        var id = request.ReadUInt32();
        var errand = Array.Find(Errand.All, each => each.Id == id);
        var picked = request.ReadUInt32Array(request.ReadUInt8());
        // Finish takes the run out of the log, so a second choice for the same reward ends here.
        if (errand == null || who.Errands.Find(errand) is not { IsFulfilled: true })
        {
            client.Send(QuestProtocol.RewardChoiceResponse, Refused, 1);
            client.Send(NpcProtocol.CloseResponse, Accepted);
            return;
        }
        // Item ids within one errand have to differ, since a repeated key would throw.
        var shelf = errand.Items.ToDictionary(static item => Goods.IdOf(item.Item), static item => item.Count);
        // Exactly as many as may be picked, none twice, each from the shelf, and a free place for
        // each. Any failure gets the same answer, before anything is given, and the errand stays
        // fulfilled so that he can choose again.
        if (picked.Length != errand.Picks || picked.Distinct().Count() != picked.Length || !picked.All(shelf.ContainsKey) || who.Belongings.FreePlaces < picked.Length)
        {
            client.Send(QuestProtocol.RewardChoiceResponse, Refused, BagFull);
            client.Send(NpcProtocol.CloseResponse, Accepted);
            return;
        }
        client.Send(QuestProtocol.RewardChoiceResponse, Accepted);
        foreach (var item in picked)
            BagAnswers.Give(client, who, new(item, shelf[item]));
        BagAnswers.Give(client, who, new(Names.Objects.Gold, (uint)errand.Gold));
        Lessons.Learn(village, who, who, errand.Experience);
        // Experience and the finished errand can both open new ones, so Mark comes after both.
        who.Errands.Finish(errand);
        Tell(client, errand.Repeats ? QuestUpdate.Removed : QuestUpdate.Finished, errand.Id);
        Mark(client, who);
        if (village.All.OfType<Creature>().FirstOrDefault(one => one.Body == errand.Ends) is { } npc && HasMore(who, npc, errand))
            Begin(client, who, npc);
        else
            client.Send(NpcProtocol.CloseResponse, Accepted);
    }

    void Slain(PracticeCharacter who, Creature beast)
    {
        // What falls while he is on his way counts, too, and he reads it when he is there.
        var client = village.ClientOf(who);
        // Fulfilled runs are passed over, so a hunt for 5 stays at 5 however many more fall.
        foreach (var run in who.Errands.All.Where(run => run.Errand.Count > 0 && run.Errand.Goal == beast.Body && !run.IsFulfilled).ToList())
        {
            run.Count++;
            if (client != null)
                Tell(client, QuestUpdate.Changed, run.Errand.Id, run);
        }
        if (client == null)
            return;
        // A new level may have brought something, too.
        Mark(client, who);
    }

    /// <summary>Tells who has something for him, and who waits for him.</summary>
    void Mark(ServerClient client, PracticeCharacter who)
    {
        var wanted = new Dictionary<uint, byte>();
        // Later states overwrite earlier ones: Ready beats New, and New beats Going. Errands know
        // an NPC by its Body, but marks are kept and sent by its Id.
        foreach (var npc in village.All.OfType<Creature>().Where(static one => one.Offers.Contains(Creature.Talks)))
            foreach (var state in (byte[])[Going, New, Ready])
                if (Array.Exists(Errand.All, errand => At(npc.Body, who, errand) == state))
                    wanted[npc.Id] = state;
        var told = marks.TryGetValue(who, out var known) ? known : marks[who] = [];
        // MaxValue stands for no mark. The usual default of 0 would equal New, and a new mark that
        // is no longer wanted would stay. A mark of another kind is removed here and added again
        // below.
        foreach (var (id, _) in told.Where(mark => wanted.GetValueOrDefault(mark.Key, byte.MaxValue) != mark.Value).ToList())
        {
            told.Remove(id);
            client.Send(QuestProtocol.MarkRemoved, BitConverter.GetBytes(id));
        }
        foreach (var (id, kind) in wanted)
            if (told.TryAdd(id, kind))
            {
                var mark = new Packet(QuestProtocol.MarkAdded);
                mark.WriteUInt32(id);
                mark.WriteUInt8Array([QuestNpcMarks.FlagCharacter, kind]);
                mark.WriteUInt16(Names.Regions.Village);
                mark.WriteUInt8Array(new byte[12]);
                mark.WriteUInt32(id);
                client.Send(mark);
            }
    }

    /// <summary>
    /// A new page replaces the step that was waiting, so only the latest page can be answered.
    /// </summary>
    void Say(ServerClient client, PracticeCharacter who, Packet page, Action<byte> next)
    {
        talks[who] = next;
        client.Send(page);
    }

    static Packet Page(byte kind, string text)
    {
        var page = new Packet(QuestProtocol.Talk);
        page.WriteUInt8(kind);
        page.WriteAscii(text);
        return page;
    }

    /// <summary>
    /// Only updates with a run carry progress; a removed or finished errand is told by its kind and
    /// number alone.
    /// </summary>
    static void Tell(ServerClient client, byte kind, uint id, QuestLog.Run? run = null)
    {
        var update = new Packet(QuestProtocol.Update);
        update.WriteUInt8(kind);
        update.WriteUInt32(id);
        run?.Write(update);
        client.Send(update);
    }
}
