using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Selecting somebody, talking to him, and going to him or to a thing to do something there.</summary>
sealed class ActionAnswers(Village village, FightAnswers fights, QuestAnswers errands, RingAnswers ring, FlagAnswers flags, CaravanAnswers caravans) : ISubject
{
    const ushort OpenRequest = 0x7046, OpenAnswer = 0xB046, CloseRequest = 0x704B, CloseAnswer = 0xB04B;
    const byte Accepted = 1, Refused = 2, Begin = 1, Attack = 1, PickUp = 2, Skill = 4, Dispel = 5, AtSomething = 1, AtPoint = 2;
    const byte Busy = 1;
    public const byte ActionEnded = 2, ActionRefused = 3, Idle = 0;
    const ushort NoTarget = 3;
    const float Reach = 8;

    /// <summary>So much nearer than he must one goes at most: whoever shoots keeps away.</summary>
    const float Margin = 20;

    /// <summary>So near one follows somebody, without standing on his feet.</summary>
    const float Company = 28;

    /// <summary>So far one reaches over a woodpile or a fence for what lies behind it.</summary>
    const float Over = 40;

    const ushort WayBlocked = 0x3010, Sealed = 0x4001;

    /// <summary>So many tries that bring him no nearer.</summary>
    const int MostTries = 8;

    /// <summary>Between two tries to come near somebody, who may stand where nobody gets.</summary>
    static readonly TimeSpan Breath = TimeSpan.FromSeconds(0.15);

    /// <summary>From a skill to the next blow.</summary>
    static readonly TimeSpan SkillLasts = TimeSpan.FromSeconds(1.4);

    /// <summary>Somebody on his way to do something.</summary>
    /// <param name="point">Where to, for skills that take one somewhere.</param>
    sealed class Pursuit(ServerClient client, PracticeCharacter who, Position? point)
    {
        public ServerClient Client => client;
        public PracticeCharacter Who => who;
        public Position? Point => point;
        public byte Action { get; set; }
        public uint Skill { get; set; }
        public Inhabitant? Target { get; set; }

        /// <summary>Whom he fought until now.</summary>
        public Inhabitant? Foe { get; init; }

        /// <summary>How many tries have brought him no nearer than he was.</summary>
        public int Tries { get; set; }
        public float Nearest { get; set; } = float.MaxValue;

        /// <summary>From where he can do it.</summary>
        public float Reach => (Action is Attack or ActionAnswers.Skill ? FightAnswers.ReachOf(who, Skill) : Target is PracticeCharacter ? Company : ActionAnswers.Reach) + (Target?.HalfWidth ?? 0);

        public bool IsBeyond(float reach) => Target != null && Target != who && Walk.Distance(who.Walk.Place, Target.Walk.Place) > reach;
    }

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(CombatProtocol.SelectRequest, Select);
        server.OnPlayer(OpenRequest, Open);
        server.OnPlayer(CloseRequest, (client, who, _) =>
        {
            client.Send(CloseAnswer, Accepted);
            caravans.Welcome(client, who);
        });
        server.OnPlayer(ActionProtocol.ActionRequest, Act);
    }

    void Select(ServerClient client, PracticeCharacter who, Packet request)
    {
        const byte showsHealth = 1, playsNoState = 4;

        if (village.Find(request.ReadUInt32()) is not { } target || target is Creature { IsElusive: true } || client.Sees?.Contains(target) != true && target != who)
        {
            client.Send(CombatProtocol.SelectAnswer, Refused, (byte)NoTarget, 0);
            return;
        }
        client.Selected = target;
        var answer = new Packet(CombatProtocol.SelectAnswer);
        answer.WriteUInt8(Accepted);
        answer.WriteUInt32(target.Id);
        switch (target)
        {
            case Creature creature:
                answer.WriteUInt8(showsHealth);
                answer.WriteUInt32(creature.Health);
                Offer(creature.Offers);
                Face(creature);
                answer.WriteUInt8(creature.Body == Names.Objects.Juggler ? flags.OfferTo(who) : 0);
                if (creature.Offers.Contains(NpcProtocol.ModeArena))
                    answer.WriteUInt16(ring.OfferTo(who));
                break;
            case Companion:
                answer.WriteUInt8(0);
                Offer([]);
                break;
            case PracticeCharacter:
                Offer([]);
                answer.WriteUInt8(playsNoState);
                break;
            case Gate:
                Offer([Gate.Remembers, Gate.Leads]);
                break;
            case DeepDoor door:
                Offer([DeepDoor.Tells]);
                DeepDoors.WriteGoals(answer, door);
                break;
        }
        client.Send(answer);
        if (target is Creature { Body: Names.Objects.Horse } mare)
            client.Send(Notices.Says(mare, "(She belongs to Trader Ansel. A bridle or a whistle from your bag calls a horse of your own.)"));

        // Nobody talks over his shoulder.
        void Face(Creature villager)
        {
            if (villager.Offers.Contains(Creature.Talks) && villager.Walk.LookAt(who.Walk.Place))
                village.Tell(villager, Notices.Of(MovementProtocol.AngleUpdate, villager, (byte)villager.Walk.Angle, (byte)(villager.Walk.Angle >> 8)));
        }

        void Offer(byte[] modes)
        {
            answer.WriteUInt8(modes.Length);
            answer.WriteUInt8Array(modes);
        }
    }

    void Open(ServerClient client, PracticeCharacter who, Packet request)
    {
        var partner = village.Find(request.ReadUInt32());
        var offer = request.ReadUInt8();
        if (partner is Creature creature && creature.Offers.Contains(offer))
        {
            if (offer == Creature.Caravans)
            {
                // Only the village's trader has bargains.
                client.Send(OpenAnswer, Accepted, offer, creature.Body == Names.Objects.Trader ? (byte)1 : (byte)0);
                CaravanAnswers.Open(client, creature);
                return;
            }
            client.Send(OpenAnswer, Accepted, offer);
            if (offer == Creature.Talks)
                errands.Begin(client, who, creature);
            else if (offer == Creature.Unlearns)
                client.Send(SkillWithdrawal.NpcOpen);
        }
        else
            client.Send(OpenAnswer, Refused, (byte)NoTarget, 0);
    }

    void Act(ServerClient client, PracticeCharacter who, Packet request)
    {
        if (request.ReadUInt8() != Begin)
        {
            client.Doing = client.Strikes = null;
            client.Send(CombatProtocol.ActionAnswer, ActionEnded, Idle);
            return;
        }
        var action = request.ReadUInt8();
        var skill = action is Skill or Dispel ? request.ReadUInt32() : 0;
        var bond = action == Dispel && Names.Skills.First(skill) == Names.Skills.Bond ? request.ReadUInt32() : 0;
        var form = request.ReadUInt8();
        var target = form == AtSomething ? village.Find(request.ReadUInt32()) : null;
        Position? point = form == AtPoint ? new(request.ReadUInt16(), request.ReadInt32(), request.ReadInt32(), request.ReadInt32()) : null;
        // Whoever hears that at once runs nowhere for it, and goes on with what he does.
        if (action == Skill && fights.Objection(who, skill, target) is not 0 and var objection)
        {
            FightAnswers.Refuse(client, objection);
            return;
        }
        if (action is Attack or PickUp && who.Rides != null)
        {
            client.Send(CombatProtocol.ActionAnswer, [ActionRefused, Idle, .. BitConverter.GetBytes(Sealed)]);
            return;
        }
        var foe = client.Doing == null ? null : client.Strikes;
        var before = client.Doing as Pursuit;
        client.Doing = null;
        if (action == Dispel)
        {
            fights.Dispel(who, skill, bond);
            return;
        }
        if (action != Skill)
            client.Strikes = action == Attack ? target : null;
        client.Send(CombatProtocol.ActionAnswer, Accepted, Busy);
        // Else he would sit down again after it.
        village.Sit(who, false);
        var doing = new Pursuit(client, who, point) { Action = action, Skill = skill, Target = target, Foe = foe };
        // Whoever hammers his keys hears all the same that there is no way.
        if (target != null && before?.Target == target)
            (doing.Tries, doing.Nearest) = (before.Tries, before.Nearest);
        client.Doing = doing;
        // Whoever needs to go nowhere for it doesn't walk to the end of his way first.
        if ((action == Skill || action == Attack && Fights.MayStrike(who, target)) && !doing.IsBeyond(doing.Reach))
            who.Walk.Stop();
        Approach(doing);
    }

    void Approach(Pursuit doing)
    {
        var (who, reach) = (doing.Who, doing.Reach);
        if (doing.IsBeyond(reach))
        {
            who.Walk.Around(doing.Target!.Walk.Place, shortOf: Math.Max(reach * 0.7f, reach - Margin));
            if (who.Walk.Goal is { } goal)
                village.TellWay(who, goal);
        }
        Arrive(doing);
    }

    // A wall may end a way that looked open: nobody waits there for as long as all of it takes.
    void Arrive(Pursuit doing)
    {
        if (doing.Who.Walk.TimeLeft is { Ticks: > 0 } left)
            Later(doing, left < Breath ? left : Breath, Arrive);
        else if (doing.IsBeyond(doing.Reach + 2))
            TryAgain(doing);
        else if (doing.Action == Attack && fights.Attack(doing.Who, doing.Target) is { } next)
        {
            // Whoever steps aside in a long fight can be reached again.
            (doing.Tries, doing.Nearest) = (0, float.MaxValue);
            Later(doing, next, Approach);
        }
        else
            End(doing);
    }

    /// <summary>It has moved on, or something stood between.</summary>
    void TryAgain(Pursuit doing)
    {
        var far = Walk.Distance(doing.Who.Walk.Place, doing.Target!.Walk.Place);
        (doing.Tries, doing.Nearest) = far < doing.Nearest - 1 ? (0, far) : (doing.Tries + 1, doing.Nearest);
        if (doing.Tries < MostTries)
        {
            Later(doing, Breath, Approach);
            return;
        }
        if (doing.Action == PickUp && far <= Over)
        {
            End(doing);
            return;
        }
        doing.Client.Doing = null;
        FightAnswers.Refuse(doing.Client, WayBlocked);
        doing.Client.Send(CombatProtocol.ActionAnswer, ActionEnded, Idle);
    }

    void End(Pursuit doing)
    {
        var (client, who) = (doing.Client, doing.Who);
        client.Doing = null;
        if (doing.Action == Skill)
        {
            fights.Use(client, who, doing.Skill, doing.Target, doing.Point);
            // Whoever heals himself in a fight goes on with it.
            if (doing.Target == who)
                doing.Target = doing.Foe;
            if (doing.Target is { } foe && Fights.MayStrike(who, foe) && (client.Strikes == foe || Walk.Distance(who.Walk.Place, foe.Walk.Place) <= FightAnswers.ReachOf(who, 0) + foe.HalfWidth))
            {
                // It bites, and he goes on with his weapon.
                (client.Doing, doing.Action, doing.Skill) = (doing, Attack, 0);
                Later(doing, SkillLasts, Approach);
                return;
            }
        }
        if (doing is { Action: PickUp, Target: Drop drop } && village.Holds(drop))
            BagAnswers.PickUp(village, client, who, drop);
        client.Send(CombatProtocol.ActionAnswer, ActionEnded, Idle);
    }

    void Later(Pursuit doing, TimeSpan delay, Action<Pursuit> act) => village.After(delay, doing.Client, () =>
    {
        if (doing.Client.Doing == doing)
            act(doing); // else he thought better of it
    });
}
