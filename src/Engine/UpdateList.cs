/*
 * Steps the running components in two phases, updates and late updates, each with its own sorted
 * list. Add only queues a component; the next Run of that phase sweeps out the holes, takes in the
 * queue and sorts before it steps anything. So the list being walked keeps its length and order,
 * even while a step adds or removes components.
 */
namespace ZyrMobile.Engine;

/// <summary>The running components that want updates, in order; costs nothing for all others.</summary>
sealed class UpdateList
{
    readonly Phase updates = new(static kind => kind.Updates, static kind => kind.UpdateOrder);
    readonly Phase lateUpdates = new(static kind => kind.LateUpdates, static kind => kind.LateOrder);

    public void Add(Component component)
    {
        updates.Add(component);
        lateUpdates.Add(component);
    }

    public void Remove(Component component)
    {
        updates.Remove(component);
        lateUpdates.Remove(component);
    }

    public void Update() => updates.Run(static c => c.Update(), "update");
    public void LateUpdate() => lateUpdates.Run(static c => c.LateUpdate(), "late update");

    sealed class Phase(Func<ComponentKind, bool> wants, Func<ComponentKind, int> orderOf)
    {
        readonly List<Entry> running = [];
        readonly List<Entry> joining = [];
        int holes;
        bool busy;

        public void Add(Component component)
        {
            var kind = ComponentKind.Of(component.GetType());
            if (wants(kind))
                joining.Add(new(component, orderOf(kind)));
        }

        public void Remove(Component component)
        {
            var kind = ComponentKind.Of(component.GetType());
            if (!wants(kind))
                return;
            // One that still waits can simply go. This comes first for a component that left and
            // came back between two runs: its old entry is a hole already, its new one waits here.
            for (var i = 0; i < joining.Count; i++)
                if (joining[i].Component == component)
                {
                    joining.RemoveAt(i);
                    return;
                }
            // Entries compare by order and id alone, so a fresh one finds the stored one, hole or
            // not.
            var at = running.BinarySearch(new(component, orderOf(kind)));
            // A hole keeps the order intact for a run that is under way.
            if (at >= 0 && !running[at].Left)
            {
                running[at] = running[at] with { Left = true };
                holes++;
            }
        }

        public void Run(Action<Component> step, string what)
        {
            // A step that calls Run again must not reach TakeIn, which would shift entries under
            // the loop.
            if (busy)
                return;
            TakeIn();
            busy = true;
            for (var i = 0; i < running.Count; i++)
            {
                var entry = running[i];
                if (!entry.Left && entry.Component.Runs)
                    entry.Component.Guard(step, what);
            }
            busy = false;
        }

        void TakeIn()
        {
            if (holes > 0)
            {
                running.RemoveAll(static entry => entry.Left);
                holes = 0;
            }
            if (joining.Count == 0)
                return;
            running.AddRange(joining);
            joining.Clear();
            running.Sort();
        }
    }

    readonly record struct Entry(Component Component, int Order, bool Left = false) : IComparable<Entry>
    {
        /// <summary>
        /// The id settles equal orders: at order 60, id 3 comes before id 7. Without it
        /// BinarySearch could land on another component of the same order.
        /// </summary>
        public int CompareTo(Entry other) =>
            Order != other.Order ? Order.CompareTo(other.Order) : Component.Id.CompareTo(other.Component.Id);
    }
}
