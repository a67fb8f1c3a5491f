/*
 * Creates a uniquely named directory under the system's temporary path on construction, lets tests
 * write files into it, and deletes it with all its contents on Dispose.
 */
namespace ZyrMobile.Tests.Core.Files;

/// <summary>A folder of its own for one test, gone afterwards.</summary>
public sealed class TempFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("kestrava-test-").FullName;

    public string Write(string relative, byte[] bytes)
    {
        // The namespace is spelled out because the property Path hides the class of that name
        // here.
        var path = System.IO.Path.Combine(Path, relative);
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, bytes);
        return path;
    }

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
