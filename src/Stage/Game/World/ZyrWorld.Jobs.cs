using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Job suits, titles and what a game master does.
public sealed partial class ZyrWorld
{
    byte myJobState = JobSuitRules.None;

    /// <summary>The same when my title was told. It changes together with my name: not before the next entry.</summary>
    byte myTitleJobState = JobSuitRules.None;

    /// <summary>As the job suit lets me be called.</summary>
    string? myShownName;

    void ApplyMyJob(MyCharacter me)
    {
        TypeId? suit = null;
        foreach (var (slot, item) in me.Inventory)
            if (slot == JobSuitRules.SuitSlot && !item.IsEmpty)
            {
                suit = data.GetObject(item.RefItemId)?.Type;
                break;
            }
        myJobState = myTitleJobState = JobSuitRules.FromSuit(suit);
        myShownName = JobSuitRules.MyName(me.Name, me.JobAlias, myJobState);
        platesDueAt = 0;
        if (!player.Lives())
            return;
        (player.JobState, player.JobLevel, player.DisplayName) = (myJobState, me.JobLevel, myShownName);
        player.SetNameText(JobSuitRules.NameLabel(myShownName, myJobState));
    }

    void OnJobStateUpdate(Packet packet)
    {
        if (!JobSuitRules.TryReadStateUpdate(packet, out var update))
            return;
        var entity = Find(update.UniqueId);
        if (update.Job is { } job)
        {
            if (update.UniqueId == me.UniqueId)
                myJobState = job;
            else if (pkCharacters.TryGetValue(update.UniqueId, out var record))
                record.JobState = job;
            if (entity is { Kind: SpawnKind.Player or SpawnKind.Cos })
                entity.JobState = job;
            if (entity is { Kind: SpawnKind.Player, IsMe: false })
                entity.SetJobIcon(NameplateRules.JobIcon(job));
            platesDueAt = 0;
        }
        if (update.Pvp is { } pvp)
        {
            SetPvpState(update.UniqueId, pvp);
            RecolorNow(update.UniqueId);
        }
        if (update.Job != null && entity != null && entity == services.Target)
            hud?.ShowTarget(entity);
    }

    string? VuveTitle(byte level, RefObject? body, byte jobState) =>
        jobState == JobSuitRules.None ? data.VuveTitle(level, body) : null;

    void OnVuveLevel(Packet packet)
    {
        if (!BerserkRules.ReadVuveLevel(packet, out var uid, out var level))
            return;
        if (uid == me.UniqueId)
            SetMyVuveLevel(level);
        else if (Find(uid) is { Kind: SpawnKind.Player } entity)
            entity.SetVuveTitle(VuveTitle(level, data.GetObject(entity.RefObjId), entity.JobState));
    }

    void SetMyVuveLevel(byte level)
    {
        (me.VuveLevel, myTitleJobState) = (level, myJobState);
        platesDueAt = 0;
    }

    void DoGmAction(GmAction action)
    {
        switch (action.Kind)
        {
            case GmActionKind.UseItem:
                services.MainPopup?.UseDirect((byte)((sbyte)action.A + InventoryProtocol.FirstBagSlot));
                break;
            case GmActionKind.ChatClear:
                hud?.Chat?.ClearLines();
                break;
            case GmActionKind.Vuve when player.Lives():
                GmRage(action.A);
                break;
            case GmActionKind.RunSpeed:
                if (MoverOf(player) is { } mover)
                    mover.RunSpeed = action.X;
                break;
            case GmActionKind.TitleColor:
                player?.SetGmTitleColor(action.A);
                break;
            case GmActionKind.GameTime:
                if (Environment.Lives() && Environment.HasClock)
                    Environment.SetClock(Environment.ClockDay, (byte)action.A, (byte)action.B);
                break;
            case GmActionKind.SkyTime:
                if (Environment.Lives())
                    Environment.SetSkyTime(action.X);
                break;
            case GmActionKind.TimeLock:
                ZyrEnvironment.ClockLocked = action.A != 0;
                break;
            case GmActionKind.Weather when weather.Lives():
                weather.Locked = action.B != 0;
                weather.SetOptions((byte)action.A, (int)action.X);
                break;
            case GmActionKind.Warp:
                GmWarp(ServerPoint((ushort)action.A, action.X, action.Y, action.Z));
                break;
        }
    }

    /// <param name="mode">0 ends it; 1 is the first level, 2 the second, 3 the second shared with others.</param>
    void GmRage(uint mode)
    {
        if (mode == 0)
        {
            ZyrBerserkFeature.ConsoleState(player!, vuveLevel: null, bodyState: 0, link: 0);
            return;
        }
        var level = (byte)(mode == 1 ? 0 : 1);
        SetMyVuveLevel(level);
        ZyrBerserkFeature.ConsoleState(player!, level, BerserkRules.Berserk, link: (byte)(mode == 3 ? 1 : 0));
    }

    void GmWarp(Vector3 place)
    {
        if (!player.Lives() || !float.IsFinite(place.X) || !float.IsFinite(place.Z))
            return;
        player.PlaceAt(place, fromNavigation: false);
        StreamRegions(force: true);
        // Only now there is ground to stand on.
        player.PlaceAt(place, fromNavigation: false);
    }
}
