/*
 * Runs Dijkstra's algorithm over places joined by walks and teleports. Nodes are numbered from the
 * start at 0 to the goal at the end, and states and places use the same numbers. Run settles the
 * cheapest open node, lets Walk and Teleport lower the costs of others from it, and at last
 * follows Before back from the goal to collect the teleports. This uses up the states, so a Search
 * serves for one Run.
 */
namespace ZyrMobile.Data;

// The search for the cheapest way from place to place.
public static partial class AutoPathRouter
{
    sealed class Search
    {
        readonly TeleportData? data;
        readonly AutoPathTraveller me;
        readonly Func<int, int, bool> canWalk;
        readonly IReadOnlySet<ulong>? blocked;
        readonly List<Node> nodes;
        readonly State[] states;
        readonly (float X, float Z)[] places;
        readonly Dictionary<uint, int> landings = [];

        public Search(TeleportData? data, AutoPathTraveller me, Func<int, int, bool> canWalk, IReadOnlySet<ulong>? blocked, List<Node> nodes, Func<int, float, float, int>? landOf)
        {
            (this.data, this.me, this.canWalk, this.blocked, this.nodes) = (data, me, canWalk, blocked, nodes);
            states = new State[nodes.Count];
            places = new (float, float)[nodes.Count];
            for (var i = 0; i < nodes.Count; i++)
            {
                var node = nodes[i];
                var land = IsDungeon(node.Region) ? 0 : landOf?.Invoke(node.Region, node.X, node.Z) ?? 0;
                states[i] = new() { Cost = float.PositiveInfinity, Before = -1, OwnLand = land, Land = land };
                WorldMapData.WorldXZ(node.Region, node.X, node.Z, out places[i].X, out places[i].Z);
                if (node.Lands)
                    landings[node.Point] = i;
            }
            states[0].Cost = 0;
        }

        public List<AutoPathHop>? Run(out float cost)
        {
            var goal = nodes.Count - 1;
            // No step has a negative cost, so a node's cost is final once it is the lowest open
            // one. The loop ends at the goal or when Nearest finds nothing more within reach.
            for (var at = 0; at >= 0 && at != goal; at = Nearest())
            {
                states[at].Done = true;
                Walk(at);
                if (nodes[at].Departs && states[at].Hops < MaxHops && data != null)
                    Teleport(at);
            }
            cost = states[goal].Cost;
            // Null means no way; an empty list means that one can walk all of it.
            if (float.IsInfinity(cost))
                return null;
            var hops = new List<AutoPathHop>();
            for (var at = goal; at > 0; at = states[at].Before)
                if (states[at].Link is { } link && nodes[states[at].Before] is var from)
                    hops.Add(new(link.From, link.To, link.Fee, from.Zone, from.Region, from.X, from.Y, from.Z, from.Key));
            hops.Reverse();
            return hops;
        }

        int Nearest()
        {
            var nearest = -1;
            for (var i = 0; i < states.Length; i++)
                if (!states[i].Done && states[i].Cost < (nearest < 0 ? float.PositiveInfinity : states[nearest].Cost))
                    nearest = i;
            return nearest;
        }

        void Walk(int at)
        {
            var from = states[at];
            var node = nodes[at];
            for (var to = 1; to < nodes.Count; to++)
            {
                float dx = places[to].X - places[at].X, dz = places[to].Z - places[at].Z;
                var cost = MathF.Sqrt(dx * dx + dz * dz) * WalkFactor + from.Cost;
                // Walks in a row count as one from where their Stretch began, so a blocked key
                // also bars detours: with start to goal blocked, start to P to goal fails at its
                // last step.
                if (states[to].Done || !(cost < states[to].Cost) || !Walks(node, nodes[to], from.Land, states[to].OwnLand) ||
                    blocked != null && (blocked.Contains(WalkKey(node.Key, nodes[to].Key)) || blocked.Contains(WalkKey(nodes[from.Stretch].Key, nodes[to].Key))))
                    continue;
                ref var next = ref states[to];
                (next.Cost, next.Before, next.Link, next.Hops, next.Stretch) = (cost, at, null, from.Hops, from.Stretch);
                // A place of unknown land keeps the land one came from, so going from land 3 over
                // 0 to 5 is refused just as 3 to 5 is.
                next.Land = next.OwnLand != 0 ? next.OwnLand : from.Land;
            }
        }

        bool Walks(in Node from, in Node to, int land, int otherLand) => IsDungeon(from.Region | to.Region)
            ? from.Region == to.Region
            : (land == 0 || otherLand == 0 || land == otherLand) && canWalk(from.Region, to.Region);

        void Teleport(int at)
        {
            foreach (var link in data!.From(nodes[at].Point))
            {
                // A link adds 5000, or 8000 if it may be refused, against 1.25 for a unit on foot:
                // walking 4000 units costs as much as a sure teleport.
                if (TryLink(link, out var to, out var unknown) && states[at].Cost + TeleportCost + (unknown ? UnknownRestrictionCost : 0) is var cost && cost < states[to].Cost)
                {
                    // Arriving starts a new stretch and takes only the land of the landing place,
                    // so a teleport can change lands where a walk can't.
                    ref var next = ref states[to];
                    (next.Cost, next.Before, next.Link, next.Hops, next.Stretch, next.Land) = (cost, at, link, states[at].Hops + 1, to, next.OwnLand);
                }
                // Who walks into a zone isn't asked where to.
                if (nodes[at].Zone)
                    return;
            }
        }

        bool TryLink(TeleportLink link, out int to, out bool unknown)
        {
            unknown = false;
            return landings.TryGetValue(link.To, out to) && !states[to].Done && blocked?.Contains(LinkKey(link.From, link.To)) != true &&
                Allowed(link, data!.Points[link.To], me, out unknown);
        }
    }

    /// <summary>
    /// A mutable struct kept in an array: changes must go to the element itself or through a ref,
    /// since a local copy would lose them.
    /// </summary>
    struct State
    {
        public float Cost;
        public int Before, Hops;
        /// <summary>Where the walk to here began.</summary>
        public int Stretch;
        /// <summary>The land of the place itself, and the one on which the walk came.</summary>
        public int OwnLand, Land;
        public TeleportLink? Link;
        public bool Done;
    }
}
