/*
 * Gathers who and what is marked: FillMarks for the minimap in scene positions, FillState for the
 * large map as regions with places in them. Both draw on party, academy, quest people and hunting
 * points, and prefer the position of a player in sight to the one last reported. FillState refills
 * one state object when the window opens and on its ticks, and its helpers read what it has set
 * before. OnHuntingAdded keeps the place of a hunted one for the time when he is out of sight.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Who is marked on the maps, and where.
public sealed partial class ZyrWorldMapFeature
{
    const float DegreesPerRadian = 180 / MathF.PI;

    readonly HuntingPoints hunting = new();

    /// <summary>Adds whom the small map shows however far away he is.</summary>
    public void FillMarks(List<MinimapMark> marks)
    {
        if (World is not { Me: { } me, Player: { Gone: false } player })
            return;
        var region = World.RegionOf(player.Position, out _);
        foreach (var member in World.Models.Academy.Members)
            if (AcademyProtocol.MarksOnMap(member, me.Name, me.WorldId))
                AddMark(marks, MinimapMarkKind.Academy, member.ObjectName, member.Region, new(member.X, member.Y, member.Z), region, player);
        var party = World.Models.Party;
        foreach (var member in party.Members)
            if (MinimapRules.PartyMemberListed(member.Id, party.MyMemberId, member.WorldId, me.WorldId))
                AddMark(marks, MinimapMarkKind.Party, member.Name, (ushort)member.Region, new(member.X, member.Y, member.Z), region, player);
        var npcs = SelectedQuestNpcs;
        // Without a list npcs?.Count is null, the comparison is false and nothing is marked.
        for (var i = 0; i < npcs?.Count; i++)
            if (MapData?.NpcPositionOf(npcs[i]) is { } npc)
                AddMark(marks, MinimapMarkKind.QuestNpc, null, npc.Region, new(npc.X, npc.Y, npc.Z), region, player);
        for (var i = 0; i < hunting.Count; i++)
        {
            var point = hunting.Points[i];
            // An entity in sight gives its current position, else the stored place serves; a point
            // with neither gets no mark. Hunting points skip the layer test of AddMark.
            if (World.Find(point.TargetUid) is { Gone: false } seen)
                marks.Add(new(MinimapMarkKind.Hunting, seen.Position, point.Angle * DegreesPerRadian));
            else if (point.HasPlace)
                marks.Add(new(MinimapMarkKind.Hunting, World.ScenePosition(point.Region, point.X, point.Y, point.Z), point.Angle * DegreesPerRadian));
        }
    }

    /// <summary>
    /// The reported place decides whether the mark belongs to the player's layer; only then is it
    /// replaced by the position of a seen player of that name. Rooms are looked up only where
    /// FloorDecides says so.
    /// </summary>
    void AddMark(List<MinimapMark> marks, MinimapMarkKind kind, string? name, int region, Vector3 local, int myRegion, ZyrEntity player)
    {
        var place = World.ScenePosition(region, local.X, local.Y, local.Z);
        if (MinimapRules.SameLayer(region, myRegion, MinimapRules.FloorDecides(region, myRegion) && SameFloor(myRegion, player.Position, place)))
            marks.Add(new(kind, SeenPlayer(name)?.Position ?? place, 0));
    }

    /// <summary>
    /// False also when the dungeon is not known or either place lies in no room.
    /// </summary>
    static bool SameFloor(int region, Vector3 mine, Vector3 other) =>
        ZyrDungeon.For(region) is { } dungeon && dungeon.RoomAt(mine) is { } here && dungeon.RoomAt(other)?.FloorIndex == here.FloorIndex;

    /// <summary>
    /// Own place and region come first because FillFloor relies on HasMe and MyRegion. Without a
    /// player the old place stays in the state, so readers have to look at HasMe.
    /// </summary>
    void FillState(WorldMapState state)
    {
        var (me, player) = (World.Me, World.Player);
        state.HasMe = me != null && player is { Gone: false };
        if (state.HasMe)
        {
            state.MyRegion = World.RegionOf(player!.Position, out var local);
            (state.MyX, state.MyY, state.MyZ) = (local.X, local.Y, local.Z);
            var ahead = player.Transform.Forward;
            // He looks against Transform.Forward, hence the minus signs: a Forward of (0, 0, -1)
            // gives 90 degrees.
            state.MyFacingDegrees = MathF.Atan2(-ahead.Z, -ahead.X) * DegreesPerRadian;
        }
        (state.MyLevel, state.Country) = (me?.Level ?? 0, me == null ? 0 : World.Data?.GetObject(me.RefObjId)?.Country ?? 0);
        FillFortress(state);
        FillFloor(state);
        FillMembers(state, me);
        state.QuestNpcs.Clear();
        if (SelectedQuestNpcs is { } npcs)
            state.QuestNpcs.AddRange(npcs);
        state.Hunting.Clear();
        for (var i = 0; i < hunting.Count; i++)
        {
            var point = hunting.Points[i];
            if (World.Find(point.TargetUid) is { Gone: false } seen)
            {
                var region = World.RegionOf(seen.Position, out var at);
                // The angle stays in radians here, while FillMarks turns it into degrees.
                state.Hunting.Add(new(region, at.X, at.Z, point.Angle));
            }
            else if (point.HasPlace)
                state.Hunting.Add(new(point.Region, point.X, point.Z, point.Angle));
        }
    }

    static void FillFortress(WorldMapState state)
    {
        var fortresses = ZyrFortressFeature.Current;
        var here = fortresses?.FortressHere ?? 0;
        // Without the feature here is 0 too, so past this test fortresses is not null.
        var holder = here == 0 ? "" : fortresses!.OwnerOf(here);
        (state.InFortressRegion, state.FortressGuild) = (here != 0, holder);
        // The length is tested first, so that a fortress without a holder never counts as the
        // player's side.
        state.FortressOwnerSide = holder.Length > 0 && (holder == fortresses!.MyGuildName || fortresses.InMyUnion(holder));
    }

    void FillFloor(WorldMapState state)
    {
        string? floor = null, room = null;
        if (state.HasMe && WorldMapData.IsDungeonRegion(state.MyRegion) && ZyrDungeon.For(state.MyRegion) is { } dungeon && dungeon.RoomAt(World.Player!.Position) is { } block)
        {
            floor = dungeon.Label(dungeon.Dof.FloorNameOf(block));
            room = dungeon.Dof.RoomNameOf(block) is { } name ? dungeon.Label(name) : null;
        }
        // Runs on the window's ticks, so the window is told only of a change; outside dungeons
        // both texts are null.
        if (floor == state.FloorText && room == state.ZoneText)
            return;
        (state.FloorText, state.ZoneText) = (floor, room);
        Window?.OnZoneChanged();
    }

    /// <summary>
    /// The party list leaves out only the player himself; the layer test of the small map isn't
    /// made, as a mark here carries its own region.
    /// </summary>
    void FillMembers(WorldMapState state, MyCharacter? me)
    {
        state.Party.Clear();
        var party = World.Models.Party;
        foreach (var member in party.Members)
            if (member.Id != party.MyMemberId)
                state.Party.Add(At(ZyrWorldMapWindow.TipOf(member, party.JobParty), member.Name, (ushort)member.Region, member.X, member.Y, member.Z));
        state.Academy.Clear();
        foreach (var member in World.Models.Academy.Members)
            if (AcademyProtocol.MarksOnMap(member, me?.Name, me?.WorldId ?? 0))
                state.Academy.Add(At(member.Name, member.ObjectName, member.Region, member.X, member.Y, member.Z));
    }

    /// <summary>A member's mark where he is seen, else where the server has last said he is.</summary>
    WorldMapMark At(string shown, string name, int region, float x, float y, float z)
    {
        if (SeenPlayer(name) is not { } seen)
            return new(shown, region, x, y, z);
        region = World.RegionOf(seen.Position, out var local);
        return new(shown, region, local.X, local.Y, local.Z);
    }

    ZyrEntity? SeenPlayer(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        var around = World.Entities;
        // The first player with exactly this name wins; a null result makes the callers fall back
        // on the reported place.
        for (var i = 0; i < around.Count; i++)
            if (around[i] is { Gone: false, Kind: SpawnKind.Player } entity && entity.Name == name)
                return entity;
        return null;
    }

    void OnHuntingAdded(Packet packet)
    {
        if (hunting.ReadAdded(packet, skill => SkillParams.HasAny(World.Data?.Skills?.Get(skill)?.Params, HuntingPoints.HntpParam)) is not { } point ||
            World.Find(point.TargetUid) is not { Gone: false } target)
            return;
        var region = World.RegionOf(target.Position, out var local);
        (point.HasPlace, point.Region, point.X, point.Y, point.Z) = (true, (ushort)region, local.X, local.Y, local.Z);
        var ahead = target.Transform.Forward;
        // If the direction gives no angle, the one already in the point stays.
        if (SkillFacing.TryAngleOf(-ahead.X, -ahead.Z, out var angle))
            point.Angle = angle;
    }
}
