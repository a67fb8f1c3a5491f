using KestravaSecurityApi;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The loading picture, and what is read behind it.
public sealed partial class ZyrWorld
{
    /// <summary>Seconds for which things that still miss on the map hold the loading screen.</summary>
    const double LongestObjectsWait = 10;

    ZyrLoadingScreen? loadingScreen;
    double? objectsWaitSince;
    bool loadingDrawnFull;

    void StartLoadingScreen(int mode, ushort region)
    {
        (objectsWaitSince, loadingDrawnFull) = (null, false);
        try
        {
            loadingScreen = ZyrLoadingScreen.Show(canvas, mode, region);
            ZyrFrameProbe.LoadingScreen = true;
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] loading screen", failure);
        }
    }

    /// <summary>Shows how far the land is, and ends once all of it stands there and was seen full for a frame.</summary>
    void UpdateLoadingScreen()
    {
        if (!loadingScreen.Lives())
            return;
        if (hud?.LoadingPanel is { ActiveSelf: true } || !player.Lives())
        {
            (loadingDrawnFull, objectsWaitSince) = (false, null);
            loadingScreen.SetProgress(0);
            return;
        }
        if (land.Busy)
        {
            loadingDrawnFull = false;
            loadingScreen.SetProgress(land.Progress);
            return;
        }
        if ((dungeon?.CollisionPending ?? regions.Objects.Busy) && Clock.Real - (objectsWaitSince ??= Clock.Real) < LongestObjectsWait)
        {
            loadingDrawnFull = false;
            return;
        }
        if (!loadingDrawnFull)
        {
            loadingDrawnFull = true;
            loadingScreen.SetProgress(1);
            return;
        }
        LetGoOfEntry();
        loadingScreen.Close();
        (loadingScreen, loadingDrawnFull, objectsWaitSince) = (null, false, null);
        ZyrCrashReports.SetPhase("world");
        ZyrFrameProbe.LoadingScreen = false;
        ZyrFrameProbe.Step(null);
    }

    /// <summary>Nothing more is made or asked for by entering.</summary>
    void LetGoOfEntry()
    {
        EntryPictures.Keep();
        heldCollections?.Dispose();
    }

    /// <summary>Reads the files of a place on workers.</summary>
    void ReadAhead(Position position)
    {
        if (!position.IsDungeon)
            land.ReadAhead(position.Region);
    }

    void EmptyWorldEffects()
    {
        decal?.Hide();
        ZyrEffect.DropWorld();
    }

    void DressFromCharacterData(MyCharacter? me)
    {
        if (me == null || !player.Lives())
            return;
        ZyrModelChange.Forget(data, player);
        if (me.RefObjId != 0 && data.GetObject(me.RefObjId) != null)
            player.RefObjId = me.RefObjId;
        player.BodyScale = me.Scale;
        ZyrOptimizeCloth.Undress(player);
        ZyrOptimizeCloth.Pick(player);
        RedressPlayer();
    }

    /// <summary>Builds the model anew from what is worn.</summary>
    void Redress(ZyrEntity? entity)
    {
        if (!entity.Lives())
            return;
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Redress);
        try
        {
            entity.ReplaceModel(ZyrActors.BuildCharacter(data, entity, skillLooks: true));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] redress: {failure.Message}");
        }
    }

    void RedressPlayer()
    {
        if (!player.Lives() || services.Inventory is not { } bag)
            return;
        player.Equipment.Clear();
        player.Equipment.AddRange(bag.EquippedItemIds);
        player.Avatars.Clear();
        player.Avatars.AddRange(bag.WornAvatarIds);
        FillPluses(player);
        Redress(player);
    }
}
