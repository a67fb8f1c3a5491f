using ZyrMobile.Engine;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

public sealed partial class ZyrUnderBar
{
    /// <summary>The menu that opens from the bar.</summary>
    public sealed class MenuList : Component
    {
        public event Action? Opened;
        public event Action? Closed;

        /// <summary>The layout that the menu was built from.</summary>
        public IfSection? Records { get; set; }
        public float Scale { get; set; } = 1;
        public bool IsOpen => Owner.IsActive;

        public void Close() => Owner.ActiveSelf = false;

        protected override void Enabled() => Tell(Opened, "after the menu opened");
        protected override void Disabled() => Tell(Closed, "after the menu closed");
        protected override void Destroyed() => (Opened, Closed) = (null, null);

        static void Tell(Action? handlers, string what)
        {
            foreach (var handler in Delegate.EnumerateInvocationList(handlers))
                KitEvents.Run(handler, what);
        }
    }
}
