/*
 * Turns records into the bytes of the map's files, with one public method each for terrain,
 * shading, objects, environments and the dungeon. The methods share no state and return finished
 * bytes, which the caller stores. Fields carry no names, so the order of the writes is the format
 * itself, and counts and flags decide what follows them. Only the dungeon has offsets in its
 * header, so its sections are built before the file is put together.
 */
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Land;

/// <summary>Writes the map's files from the records that the game's readers give.</summary>
public static class MapFiles
{
    /// <summary>
    /// Blocks side by side share their border vertices, so a block has 17 a side, and the shared
    /// ones are written in both.
    /// </summary>
    const int Blocks = 36, BlocksPerSide = 6, CellsPerBlock = 16, VerticesPerBlockSide = CellsPerBlock + 1;

    public static byte[] Terrain(MapTerrain terrain)
    {
        var file = new ByteWriter();
        file.Signature("QVDVMAPM1000");
        for (var block = 0; block < Blocks; block++)
        {
            // The block's first cell: block 7 is the second in the second row and begins at (16,
            // 16).
            int x0 = block % BlocksPerSide * CellsPerBlock, z0 = block / BlocksPerSide * CellsPerBlock;
            file.U32(0);
            file.U16(terrain.EnvironmentId[block]);
            for (var i = 0; i < VerticesPerBlockSide * VerticesPerBlockSide; i++)
            {
                // Turns a place among the block's own 17 * 17 vertices into an index in the
                // region's longer rows: in block 7, i = 18 is row 1 and column 1, which is the
                // vertex (17, 17) of the region.
                var vertex = (z0 + i / VerticesPerBlockSide) * MapConstants.VerticesPerSide + x0 + i % VerticesPerBlockSide;
                file.F32(terrain.Heights[vertex]);
                // The id takes the lower 13 bits and the scale the 3 above them: id 5 with scale 2
                // gives 5 + 16384 = 16389. An id of 8192 or more would run into the scale.
                file.U16(terrain.TextureIds[vertex] | terrain.TextureScales[vertex] << 13);
                file.U8(terrain.Brightness[vertex]);
            }
            file.U8(terrain.WaterType[block]);
            file.U8(terrain.WaveType[block]);
            file.F32(terrain.WaterHeight[block]);
            for (var row = 0; row < CellsPerBlock; row++)
                file.Values<ushort>(terrain.CellFlags.AsSpan((z0 + row) * MapConstants.CellsPerRegion + x0, CellsPerBlock));
            file.F32(terrain.BlockHeightMax[block]);
            file.F32(terrain.BlockHeightMin[block]);
            file.Values<byte>(new byte[20]);
        }
        return file.ToArray();
    }

    /// <param name="shadowDds">The shadow map as a DDS picture.</param>
    public static byte[] Shading(byte[] cellShade, ReadOnlySpan<byte> shadowDds)
    {
        var file = new ByteWriter();
        file.Signature(MapFormats.TerrainShadeSignature);
        file.Values<byte>(cellShade);
        file.Values<byte>(new byte[8]);
        // No length goes before the picture, so it has to stay the last part.
        file.Values(shadowDds);
        return file.ToArray();
    }

    /// <summary>Lists each object in the blocks of its masks.</summary>
    public static byte[] Objects(IReadOnlyList<MapObject> objects)
    {
        var file = new ByteWriter();
        file.Signature("QVDVMAPO1001");
        for (var block = 0; block < Blocks; block++)
            for (var group = 0; group < 4; group++)
            {
                // Groups 0 and 1 have an empty mask, yet their counts of 0 are still written, so
                // that a block has four counts in any case. An object with several bits set is
                // repeated in each of those blocks.
                var listed = objects.Where(each => group switch { 2 => each.Blocks, 3 => each.SmallBlocks, _ => 0ul } is var mask
                    && (mask >> block & 1) != 0).ToList();
                file.U16(listed.Count);
                foreach (var each in listed)
                {
                    file.I32(each.ObjectId);
                    file.Values<float>([each.X, each.Y, each.Z]);
                    file.U16(each.IsStatic);
                    file.F32(each.Yaw);
                    file.U16(each.Uid);
                    file.Values<byte>(new byte[4]);
                    file.U16(each.Region);
                }
            }
        return file.ToArray();
    }

    public static byte[] Environments(params IReadOnlyList<EnvProfile> profiles)
    {
        var file = new ByteWriter();
        file.Signature("QVDVENVI1000");
        file.U16(profiles.Count);
        file.String("");
        foreach (var profile in profiles)
        {
            file.U16(profile.Id);
            file.String(profile.Name);
            file.String("");
            file.String("");
            // The graphs are written without names and told apart by their place alone, so this
            // order must not change.
            foreach (var graph in new[]
            {
                profile.SunColor, profile.SkyTopColor, profile.DiffuseColor, profile.ObjectAmbientColor, profile.SunSkyColor,
                profile.TerrainAmbientColor, profile.TerrainShadowColor, profile.SunGlowSize, profile.SkyGradient, profile.FogColor,
                profile.FogStart, profile.FogEnd, profile.CloudDensity, profile.SkyBottomColor, profile.WaterColor, profile.Graph15,
            })
            {
                file.Count(graph.Times.Count);
                // Times sets the number of keys, so Values needs at least as many entries. A key's
                // values go before its time.
                for (var key = 0; key < graph.Times.Count; key++)
                {
                    file.Values<float>(graph.Values[key]);
                    file.F32(graph.Times[key]);
                }
            }
        }
        return file.ToArray();
    }

    public static byte[] Dungeon(DofFile dungeon)
    {
        // The signature and the eight integers after it, 12 + 8 * 4 bytes; the offsets are right
        // only if the signature takes 12.
        const int headerBytes = 44;
        // The sections get writers of their own, because the header needs their lengths before
        // they are in the file.
        var name = new ByteWriter();
        name.U32(0); // the last word of the header
        name.String(dungeon.DungeonName);
        name.U32(0);
        name.U32(0);
        name.U16(dungeon.RegionId);

        var bounds = new ByteWriter();
        bounds.Value(dungeon.BoundsMin);
        bounds.Value(dungeon.BoundsMax);
        var blocks = new ByteWriter();
        blocks.List(dungeon.Blocks, block => WriteBlock(blocks, block));
        var grid = new ByteWriter();
        grid.Values<int>([0, 0, 0, dungeon.Grid.Count]);
        foreach (var (key, rooms) in dungeon.Grid)
        {
            grid.U32(key);
            grid.List(rooms, grid.I32);
        }
        var labels = new ByteWriter();
        labels.List(dungeon.RoomNames, labels.String);
        labels.List(dungeon.FloorNames, labels.String);

        // An offset is the end of the section before: with 30 bytes of name and 24 of bounds,
        // boundsAt is 74 and blocksAt 98. The loop below must write the sections in this same
        // order, though the header lists their offsets in another.
        int boundsAt = headerBytes + name.Position, blocksAt = boundsAt + bounds.Position;
        int gridAt = blocksAt + blocks.Position, labelsAt = gridAt + grid.Position;
        var file = new ByteWriter();
        file.Signature(DofFile.Signature);
        file.Values<int>([blocksAt, 0, gridAt, 0, labelsAt, 0, 0, boundsAt]);
        foreach (var section in new[] { name, bounds, blocks, grid, labels })
            file.Values<byte>(section.ToArray());
        return file.ToArray();
    }

    static void WriteBlock(ByteWriter file, DofBlock block)
    {
        file.String(block.Path);
        file.String(block.Name);
        file.U32(block.Flags);
        file.Value(block.Position);
        file.F32(block.Yaw);
        file.U32(block.IsEntrance ? 1u : 0);
        file.Value(block.BoundsMin);
        file.Value(block.BoundsMax);
        file.U32(block.AmbientColor);
        file.U32(block.FogColor);
        file.Values<float>([block.FogNear, block.FogFar, block.FogIntensity]);
        file.U8(block.HeightFog);
        // The byte just written tells whether these four floats follow; without height fog they
        // are left out, not written as zeros.
        if (block.HeightFog)
            file.Values<float>([block.HeightFogCenter, block.HeightFogStart, block.HeightFogRange, block.HeightFogStrength]);
        file.U8(block.FlowMode);
        // Mode 0 ends the flow here; with another mode the two vectors and the period follow.
        if (block.FlowMode != 0)
        {
            file.Value(block.FlowVector);
            file.Value(block.FlowSecond);
            file.U32(block.FlowPeriodMs);
        }
        file.String("");
        file.U32(block.RoomIndex);
        file.U32(block.FloorIndex);
        file.List(block.Connections, file.U32);
        file.List(block.VisibleRooms, file.U32);

        // The count is written apart from the entries, because a word of 0 stands between it and
        // the first one.
        file.Count(block.Entries.Count);
        file.U32(0);
        foreach (var entry in block.Entries)
        {
            file.String(entry.Name);
            file.String(entry.Path);
            file.Value(entry.Position);
            file.Value(entry.Rotation);
            file.Value(entry.Scale);
            file.U32(entry.ExtraFlag);
            file.U32(entry.Id);
            file.F32(entry.CollisionRadiusSq);
            // An entry for water is one word longer; without that word, what follows would shift
            // by four bytes.
            if (entry.IsWater)
                file.U32(0);
        }
        file.List(block.Lights, light =>
        {
            file.String(light.Name);
            file.Value(light.Position);
            file.Value(light.Diffuse);
            file.Value(light.Ambient);
            file.Value(light.Specular);
            file.Values<float>([light.Attenuation0, light.Attenuation1, light.Attenuation2]);
        });
    }
}
