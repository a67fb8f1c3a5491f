using System.Buffers.Binary;
using ZyrMobile.Formats;

namespace ZyrMobile.IO;

/// <summary>
/// Remembers on disk the textures of pack archives whose mipmap levels had to be remade: once per
/// texture and version of the pack file. Without a usable folder textures are remade on every read.
/// </summary>
public sealed class BakedTextureCache
{
    /// <summary>Folder of the cache's own layout version.</summary>
    public const string Version = "v1";

    // Of the texture file's header: where the length of the rest stands.
    const int LengthAt = 12;

    readonly string root;
    // Archive to its folder, null where none can be had. The map is its own lock.
    readonly Dictionary<string, string?> folders = new(StringComparer.OrdinalIgnoreCase);

    public BakedTextureCache(string root)
    {
        if (string.IsNullOrEmpty(root))
            throw new ArgumentException("no cache folder", nameof(root));
        this.root = Path.Combine(root, Version);
    }

    public byte[]? Read(Pk2Archive pk2, string archive, string relativePath)
    {
        byte[]? bytes = null;
        var length = ReadInto(pk2, archive, relativePath, ref bytes, static length => new byte[length]);
        if (length < 0)
            return null;
        Array.Resize(ref bytes, length);
        return bytes;
    }

    /// <summary>Reads a file of a pack archive, remade where it needs to be; negative when there is none.</summary>
    public int ReadInto(Pk2Archive pk2, string archive, string relativePath, ref byte[]? buffer, Func<int, byte[]> grow)
    {
        var length = pk2.ReadInto(relativePath, ref buffer, grow);
        if (length < 0)
            return length;
        var path = relativePath.Replace('/', '\\').TrimStart('\\');
        if (!TextureDecode.Bakes(archive, path, buffer.AsSpan(0, length)))
            return length;

        var baked = Get(pk2, archive, path, buffer!, length);
        if (buffer!.Length < baked.Length)
            buffer = grow(baked.Length);
        baked.CopyTo(buffer, 0);
        return baked.Length;
    }

    byte[] Get(Pk2Archive pk2, string archive, string path, byte[] bytes, int length)
    {
        var cached = CachedPath(pk2, archive, path);
        if (cached is not null && ReadCached(cached) is { } known)
            return known;
        var baked = TextureDecode.Baked(archive, path, bytes[..length])!;
        if (cached is not null)
            Write(cached, baked);
        return baked;
    }

    string? CachedPath(Pk2Archive pk2, string archive, string path)
    {
        if (Folder(pk2, archive) is not { } folder)
            return null;
        var full = Path.GetFullPath(Path.Combine(folder, path.Replace('\\', Path.DirectorySeparatorChar)));
        return full.StartsWith(folder + Path.DirectorySeparatorChar, StringComparison.OrdinalIgnoreCase) ? full : null;
    }

    string? Folder(Pk2Archive pk2, string archive)
    {
        lock (folders)
        {
            if (folders.TryGetValue(archive, out var folder))
                return folder;
            try
            {
                var pack = new FileInfo(pk2.Path);
                var name = $"{archive}-{pack.Length}-{pack.LastWriteTimeUtc.Ticks}";
                folder = Path.GetFullPath(Path.Combine(root, name));
                DeleteOlder(archive, name);
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException or NotSupportedException)
            {
                folder = null;
            }
            return folders[archive] = folder;
        }
    }

    void DeleteOlder(string archive, string current)
    {
        if (!Directory.Exists(root))
            return;
        foreach (var folder in new DirectoryInfo(root).GetDirectories(archive + "-*"))
            try
            {
                if (!folder.Name.Equals(current, StringComparison.OrdinalIgnoreCase) && !folder.Attributes.HasFlag(FileAttributes.ReparsePoint))
                    folder.Delete(recursive: true);
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                // In use elsewhere: the next start tries again.
            }
    }

    static byte[]? ReadCached(string path)
    {
        try
        {
            if (!File.Exists(path))
                return null;
            var bytes = File.ReadAllBytes(path);
            return bytes.Length >= Ddj.HeaderBytes && Ddj.IsDdj(bytes) &&
                BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(LengthAt)) == bytes.Length - LengthAt ? bytes : null;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Stores a texture whole or not at all; a full or read-only disk only costs the next read its time.</summary>
    static void Write(string path, byte[] baked)
    {
        var part = $"{path}.{Guid.NewGuid():N}.part";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllBytes(part, baked);
            File.Move(part, path, overwrite: true);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            try
            {
                File.Delete(part);
            }
            catch (Exception left) when (left is IOException or UnauthorizedAccessException)
            {
            }
        }
    }
}
