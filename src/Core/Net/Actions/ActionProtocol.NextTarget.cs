using System.Numerics;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Whom the player gets when he names nobody. Of equal ones the first wins.
static partial class ActionProtocol
{
    // More are never looked at.
    const int MaxCandidates = 4096;

    /// <summary>Its unique id, or 0.</summary>
    public static uint NearestMonster(IReadOnlyList<NearbyMonster> monsters, float x, float y, float z, float range)
    {
        var (best, nearest) = (0u, range > 0 ? (double)range * range : 0);
        for (var i = 0; i < Math.Min(monsters.Count, MaxCandidates); i++)
        {
            var monster = monsters[i];
            if (monster.Alive && DistanceSquared(monster, x, y, z) is var distance && distance < nearest)
                (best, nearest) = (monster.Uid, distance);
        }
        return best;
    }

    /// <summary>Goes through players outward: the nearest beyond the selected one, else the nearest of all.</summary>
    public static uint EnemyUserPick(IReadOnlyList<NearbyMonster>? players, uint selected, float selectedDistance, float x, float y, float z)
    {
        var threshold = selected != 0 ? selectedDistance : -1;
        var (nearest, next) = (selected, 0u);
        var (nearestDistance, nextDistance) = (float.MaxValue, float.MaxValue);
        for (var i = 0; i < Math.Min(players?.Count ?? 0, MaxCandidates); i++)
        {
            var player = players![i];
            if (!player.Alive)
                continue;
            var distance = Vector3.Distance(new(player.X, player.Y, player.Z), new(x, y, z));
            if (distance < nearestDistance)
                (nearest, nearestDistance) = (player.Uid, distance);
            if (distance > threshold && distance < nextDistance && player.Uid != selected)
                (next, nextDistance) = (player.Uid, distance);
        }
        return next != 0 ? next : nearest;
    }

    static double DistanceSquared(in NearbyMonster monster, float x, float y, float z) =>
        DistanceSquared(monster.X - (double)x, monster.Y - (double)y, monster.Z - (double)z);

    static double DistanceSquared(double x, double y, double z) => x * x + y * y + z * z;

    /// <summary>The order in which the button for the next target goes through all: enemy players, the nearest first; without any, monsters, the strongest first.</summary>
    public sealed class NextTargetOrder
    {
        readonly SwitchSelector players = new();
        readonly LevelFirstSelector monsters = new();
        bool wasPlayer;

        /// <param name="enemies">Players whom the player may attack.</param>
        /// <param name="others">Monsters. Only asked for without such players.</param>
        /// <param name="goesOn">The button chose the current target, too; any other choice begins a new round.</param>
        /// <returns>A unique id, or 0.</returns>
        public uint Next(IReadOnlyList<NearbyMonster> enemies, Func<IReadOnlyList<NearbyMonster>> others, Vector3 at, bool goesOn)
        {
            var wasPlayer = this.wasPlayer;
            var uid = players.Pick(enemies, at.X, at.Y, at.Z, TargetRange.Next, newRound: !wasPlayer || !goesOn);
            this.wasPlayer = uid != 0;
            return uid != 0 ? uid : monsters.Pick(others(), at.X, at.Y, at.Z, TargetRange.Next, newRound: wasPlayer || !goesOn);
        }
    }

    /// <summary>Gives one monster after another, each once before any comes again.</summary>
    public abstract class TurnSelector
    {
        public const int MaxPicked = 4096;

        readonly HashSet<uint> picked = [];

        /// <param name="newRound">Forget whom it gave.</param>
        /// <returns>A unique id, or 0 when none is in range.</returns>
        public uint Pick(IReadOnlyList<NearbyMonster>? candidates, float x, float y, float z, float range, bool newRound)
        {
            if (newRound)
                picked.Clear();
            Candidate best = default, restart = default;
            for (var i = 0; i < Math.Min(candidates?.Count ?? 0, MaxCandidates); i++)
            {
                var monster = candidates![i];
                var candidate = new Candidate(monster.Uid, monster.Level, DistanceSquared(monster, x, y, z));
                if (!monster.Alive || monster.Uid == 0 || !(candidate.DistanceSquared <= (double)range * range))
                    continue;
                if (restart.Uid == 0 || Restarts(candidate, restart))
                    restart = candidate;
                if (!picked.Contains(monster.Uid) && (best.Uid == 0 || Precedes(candidate, best)))
                    best = candidate;
            }
            if (best.Uid == 0)
            {
                if (restart.Uid == 0)
                    return 0;
                picked.Clear();
                best = restart;
            }
            if (picked.Count < MaxPicked)
                picked.Add(best.Uid);
            return best.Uid;
        }

        protected abstract bool Precedes(in Candidate a, in Candidate b);

        /// <summary>Whether a round that begins by itself rather begins with <paramref name="a"/>.</summary>
        protected abstract bool Restarts(in Candidate a, in Candidate b);

        protected readonly record struct Candidate(uint Uid, int Level, double DistanceSquared);
    }

    /// <summary>The nearest first.</summary>
    public sealed class SwitchSelector : TurnSelector
    {
        protected override bool Precedes(in Candidate a, in Candidate b) => a.DistanceSquared < b.DistanceSquared;

        // The last of the list.
        protected override bool Restarts(in Candidate a, in Candidate b) => true;
    }

    /// <summary>The highest level first, of equal ones the nearest.</summary>
    public sealed class LevelFirstSelector : TurnSelector
    {
        public static bool Before(int levelA, double d2A, uint uidA, int levelB, double d2B, uint uidB) =>
            levelA != levelB ? levelA > levelB : d2A != d2B ? d2A < d2B : uidA < uidB;

        protected override bool Precedes(in Candidate a, in Candidate b) =>
            Before(a.Level, a.DistanceSquared, a.Uid, b.Level, b.DistanceSquared, b.Uid);

        protected override bool Restarts(in Candidate a, in Candidate b) => Precedes(a, b);
    }
}

/// <summary>Somebody whom the player might attack.</summary>
/// <param name="Alive">For a player: he may be picked.</param>
public readonly record struct NearbyMonster(uint Uid, float X, float Y, float Z, bool Alive, int Level);
