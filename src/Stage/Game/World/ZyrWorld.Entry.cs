/*
 * Builds the world in stages while the loading screen goes on. Enter moves the iterator in entry
 * forward, several steps a frame while the time budget lasts, and EntrySteps sets the order: land
 * and scene, windows, my character, sky, features, and last the word to the server that loading is
 * done. Files are read ahead from the first stage on and waited for just before the character is
 * made. Later stages rely on fields that earlier ones set, such as rig, camera and hud. EndStep
 * times each stage for the log.
 */
using System.Collections;
using System.Diagnostics;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Entering, a step a frame, so that the loading screen goes on. The log has the time of each.
public sealed partial class ZyrWorld
{
    /// <summary>Slots below this one are worn.</summary>
    const int WornSlots = 13;

    // What a step yields that can't go on before the next frame.
    static readonly object waits = new();

    readonly Stopwatch entryClock = new();
    /// <summary>
    /// Reading of entryClock, in milliseconds, at the end of the previous stage.
    /// </summary>
    long entryStepBegan;

    /// <summary>
    /// A plain null from the iterator lets the next step run in this frame unless the budget is
    /// spent; the waits object ends the frame in either case. When the steps run out, the world is
    /// ready unless it was left meanwhile. A step that throws is logged and aborts the entry.
    /// </summary>
    void Enter()
    {
        try
        {
            // While the picture stands still, steps may share a frame.
            for (var start = Clock.Ticks; entry is { } steps;)
                if (!steps.MoveNext())
                    (entry, IsReady) = (null, !hasLeft);
                else if (steps.Current == waits || Stopwatch.GetElapsedTime(start).TotalMilliseconds > WorldLand.CoveredBudgetMs)
                    return;
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] entering the world", failure);
            Abort($"Could not enter the world: {failure.Message}");
        }
    }

    IEnumerator EntrySteps()
    {
        entryClock.Start();
        if (agent != null)
            ZyrErrorLog.Begin(agent, me.Name);
        ZyrCrashReports.WorldBegan(agent, me.Name);
        ZyrCrashReports.SetPhase("entry");
        land = new(Owner, services, line, my);
        cover = new(canvas, land);
        uint[] worn = [.. Items(me.Inventory, WornSlots)], avatars = [.. Items(me.Avatars, int.MaxValue)];
        // Started here and not awaited, so the files load while the windows are built. The loop
        // before MakeMe waits for them.
        var myFiles = ZyrActors.PrefetchAsync(data, me.RefObjId, worn, avatars);
        land.ReadAhead(me.Position);
        ApplySwitches();
        cover.Show(LoadingScreen.ModeEnterWorld, me.Position.Region);
        SetupScene();
        EndStep("scene");
        yield return null;

        land.MakeRing();
        packetLog.Who = () => me.Name;
        land.ReadNavigation();
        EndStep("navigation data");
        yield return null;

        BuildHud();
        MakeParts();
        EndStep("hud");
        yield return null;

        MakeBars();
        EndStep("windows: under bar, skill bar, bag, sets, message box");
        yield return null;

        MakeMainPopup();
        EndStep("windows: main popup");
        yield return null;

        MakeTalks();
        EndStep("windows: npc window, storage");
        yield return null;

        MakeTrades();
        LendPanels();
        EndStep("windows: stall, exchange, invitations");
        yield return null;

        // Gives up a frame at a time until land and model files are there. The limit counts from
        // the start of the entry, not of this loop, so after slow stages less waiting is left;
        // once it is over, entry goes on without them.
        while (!(land.HasReadAhead && myFiles.IsCompleted) && entryClock.Elapsed.TotalSeconds < LoadingScreen.LongestFileWait)
            yield return waits;
        EndStep("my region's and my model's files");

        // Needs the files waited for above and the camera rig of the first stage, to which
        // FollowMe ties the character.
        MakeMe(worn, avatars);
        land.Stream(cover.IsUp, leapt: true);
        FollowMe();
        EndStep("my character and the regions");
        yield return null;

        StartSky();
        EndStep("sky, weather and effects");
        // From its first frame on it reads what is seen from afar.
        yield return waits;

        ShowGreeting();
        hud!.ShowMe(my);
        // The features' own iterator is stepped by hand, so that regions keep streaming between
        // two of them.
        for (var steps = features.Attach(OwnFeatures.Concat(WorldFeatures.Create())); steps.MoveNext();)
        {
            land.Stream(cover.IsUp);
            yield return null;
        }
        ShowWhatFeaturesKnow();
        EndStep("features");
        // Sent only after the features are attached, so they are in place before the server hears
        // that loading is over.
        if (agent != null)
        {
            line.Send(WorldProtocol.LoadingFinished());
            line.Send(WorldProtocol.LoadingFinishedExtra());
        }
        quickslots.PutStarterActions();
        entryClock.Stop();
        if (ZyrFrameProbe.On)
            ZyrFrameProbe.Crowd = people.CrowdLine;
    }

    /// <summary>
    /// Empty places, with item id 0, are left out. The limit itself is excluded: below 13 takes
    /// slots 0 to 12. Avatars pass the largest int and so get no limit.
    /// </summary>
    static IEnumerable<uint> Items(IEnumerable<SlotItem> slots, int below) =>
        slots.Where(held => held.Slot < below && held.Item is { RefItemId: not 0 }).Select(static held => held.Item.RefItemId);

    /// <summary>
    /// The time runs from the last call, frames waited in between included: at 320 ms, after a
    /// stage that ended at 250, it logs 70.
    /// </summary>
    void EndStep(string step)
    {
        const int megabyte = 1 << 20;
        var now = entryClock.ElapsedMilliseconds;
        Log.Info($"[ZyrMobile] world entry: {step} {now - entryStepBegan} ms ({now} ms in, heap {GC.GetTotalMemory(false) / megabyte} MB)");
        ZyrFrameProbe.Step(step);
        ZyrCrashReports.SetStep(step);
        entryStepBegan = now;
    }

    void SetupScene()
    {
        Surroundings.Ambient = new(0.55f, 0.55f, 0.58f, 1);
        (Surroundings.Fog, Surroundings.FogColor, Surroundings.FogStart, Surroundings.FogEnd) = (FogKind.Linear, new(0.62f, 0.72f, 0.85f, 1), 900, 3200);
        sun = new SceneObject("Sun", Owner).Add<Light>();
        sun.Transform.LocalRotation = Space.Turn(50, 150, 0);

        // A main camera that exists is used again, so each setting is written anew, whatever it
        // had before.
        camera = Cameras.Main ?? new SceneObject("Main Camera").Add<Camera>();
        (camera.Clear, camera.ClearColor, camera.Near, camera.Far) = (CameraClear.Color, Surroundings.FogColor, 1, 6000);
        // Clears one bit and leaves the other layers as they are, so this camera doesn't draw the
        // layer of the model pictures.
        camera.LayerMask &= ~(1u << ModelPicture.Layer);
        // The rig may be left from an earlier world, where LetGoOfCamera switched it off; hence it
        // is enabled again here.
        rig = camera.Owner.Get<ZyrCameraRig>() ?? camera.Owner.Add<ZyrCameraRig>();
        rig.IsEnabled = true;
        rig.EnterWorld();
    }

    void LetGoOfCamera()
    {
        input?.Dispose();
        Surroundings.Fog = FogKind.Off;
        // Without this the rig would go on following a character that belongs to the world being
        // left.
        if (rig.Lives())
            (rig.Target, rig.IsEnabled) = (null, false);
    }

    void MakeMe(uint[] worn, uint[] avatars)
    {
        // One figure shared by the services and my own state, so both must be set before Dress and
        // the steps after it use them.
        var mine = services.Player = my.Figure = people.CreateMe(worn, avatars);
        ZyrNameplates.Viewer = mine.Owner;
        // These hooks belong to the type and not to one entity, so they serve all entities and are
        // replaced at each entry.
        ZyrEntity.GroundProbe = ZyrNavigation.GroundY;
        ZyrEntity.ControlledDirectionSnapped = _ => walk.KeyWalk.Snapped();
        my.Dress();
        ZyrOptimizeCloth.Tracked(mine);
        ShowMyself();
        land.SyncDungeon();
        PlaceMe();
        buffs.AddMine();
    }

    void FollowMe()
    {
        // The rig comes from SetupScene, the player from MakeMe and the hud from BuildHud; all
        // three must have run.
        rig!.Target = player!.Owner;
        hud!.Combat?.WheelTurned = rig.Wheel;
        input = new(data, services, land, sides, targeting, walk, actions, my, hud, rig, camera, hidden, IsHeld)
        {
            IsTyping = () => stalls is { Window.ChatTyping: true },
            TapSet = quickslots.TapSet,
        };
    }

    void ShowWhatFeaturesKnow()
    {
        // Runs after the features are attached, so what they know is in the windows refreshed
        // here.
        ZyrOptimizeCloth.Apply(player!);
        if (miniInfo != null)
        {
            miniInfo.Attach(services, router);
            miniInfo.CharacterLoaded();
            miniInfo.SetStats(my.Stats);
        }
        quickslots.Refresh();
        ZyrEntity.HitShown += OnHitShown;
        ZyrEntity.ModelRebuildNeeded += people.Redress;
    }

    void StartSky()
    {
        land.StartSky(camera, sun);
        // The server's time goes in together with the moment it was received, so the time spent
        // loading since then can be counted.
        ServerClock.Shared.Sync(me.ServerTime, me.ServerTimeAt);
        ZyrOptions.Changed += OnOptionsChanged;
        EngineHost.Current.Window.LowMemory += OnLowMemory;
        ZyrLoads.Run("hit effects", static () => ZyrEffectAsset.ReadAhead(ZyrCombatFeature.CommonEffects, ClientFiles.Files));
    }
}
