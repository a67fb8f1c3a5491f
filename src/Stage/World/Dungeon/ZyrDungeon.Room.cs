/*
 * Holds what one dungeon room has in the scene: its walls, their effects and the things standing
 * in it. A room begins empty and gets its walls from Fill once the model it shares with other
 * rooms is finished; each thing is copied under Objects and then passes through Light. Show may
 * come before or after Fill, so both go by IsShown.
 */
using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

partial class ZyrDungeon
{
    sealed class Room
    {
        readonly ZyrDungeon dungeon;
        readonly List<Renderer> shell = [];
        readonly SceneObject effects;

        /// <summary>How many effects its things have begun.</summary>
        public int EffectsStarted;

        public Room(ZyrDungeon dungeon, DofBlock block)
        {
            (this.dungeon, Block, Wind) = (dungeon, block, new(block));
            Node = new(block.Name, dungeon.Root);
            Node.Transform.SetLocal(block.Position, Space.Turn(0, MapConstants.YawToStageDegrees(block.Yaw), 0), Vector3.One);
            effects = new("effects", Node);
            // Hangs beside Node, not under it, because entries are placed in the dungeon's space
            // and must not take on the room's own place and turn.
            Objects = new("objects " + block.Name, dungeon.Root);
        }

        public DofBlock Block { get; }
        public DungeonWind Wind { get; }
        public SceneObject Node { get; }
        public SceneObject Objects { get; }
        /// <summary>
        /// Starts true like the newly made nodes, so a first Show(true) has nothing to do.
        /// </summary>
        public bool IsShown { get; private set; } = true;

        /// <summary>How many of its things stand there, or can't.</summary>
        public int Placed { get; set; }
        /// <summary>
        /// A room without entries has all from the start, as 0 &gt;= 0.
        /// </summary>
        public bool HasAll => Placed >= Block.Entries.Count;
        /// <summary>Reads the files of its things; null until somebody can see it.</summary>
        public Task? Read { get; set; }

        /// <summary>
        /// Tests in the room's own space, so its turn doesn't matter. With a low X of -10, a local
        /// X of -11 is still inside and -11.5 is not.
        /// </summary>
        public bool Holds(Vector3 point)
        {
            var (at, low, high) = (Node.Transform.ToLocal(point), Block.BoundsMin, Block.BoundsMax);
            return at.X >= low.X - BesideRoom && at.X <= high.X + BesideRoom && at.Z >= low.Z - BesideRoom && at.Z <= high.Z + BesideRoom
                && at.Y >= low.Y - OverRoom && at.Y <= high.Y + OverRoom;
        }

        /// <summary>Gets its walls.</summary>
        public void Fill(SceneObject model)
        {
            var walls = model.Copy(Node);
            walls.CollectBelow(shell, inactiveToo: true);
            foreach (var renderer in shell)
            {
                // Show may have run while the shell was still empty; without this the walls of a
                // hidden room would appear.
                renderer.Hidden = !IsShown;
                if (!IsLit(renderer))
                    continue;
                renderer.Properties!.Set(AmbientOwn, 1);
                dungeon.SetRoomFog(renderer.Properties, Block);
            }
            var started = 0;
            ZyrRegionBuilder.StartEffects(walls, ref started, MaxEffectsPerRoom);
            var running = new List<ZyrEffect>();
            walls.CollectBelow(running, inactiveToo: true);
            // Only the outermost effects move to the node that Show switches off; nested ones go
            // along with them. The search begins at the parent so that an effect doesn't find
            // itself.
            foreach (var effect in running)
                if (effect.Owner.Parent?.GetAbove<ZyrEffect>() == null)
                    effect.Owner.Attach(effects, keepWorld: true);
        }

        /// <summary>Its floors stay when it is hidden: somebody may stand there.</summary>
        public void Show(bool on)
        {
            if (on == IsShown)
                return;
            IsShown = effects.ActiveSelf = Objects.ActiveSelf = on;
            foreach (var renderer in shell)
                renderer.Hidden = !on;
        }

        /// <summary>A thing stands in the light of its own lamp, in the room's fog, and its cloth in the room's wind.</summary>
        public void Light(SceneObject placed, DofEntry entry)
        {
            var light = DungeonLight.EntryLight(Block, entry);
            var found = new List<Renderer>();
            placed.CollectBelow(found, inactiveToo: true);
            foreach (var renderer in found)
            {
                if (!IsLit(renderer))
                    continue;
                // A lamp's position is in the dungeon's space, but the shader value is set in
                // world space.
                if (light != null)
                    SetPointLight(renderer.Properties, light, dungeon.Root.Transform.ToWorld(light.Position));
                else
                    SetDungeonLight(renderer.Properties);
                dungeon.SetRoomFog(renderer.Properties!, Block);
            }
            var cloths = new List<ZyrCloth>();
            placed.CollectBelow(cloths, inactiveToo: true);
            foreach (var cloth in cloths)
                (cloth.Room, cloth.InViewOnly) = (Wind, true);
        }
    }
}
