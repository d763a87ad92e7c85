/*
 * Checks that extracting a zip archive is all or nothing. The same archive path and target serve a
 * failing extraction and then a working one, so the second also shows that the first left nothing
 * in its way.
 */
using System.IO.Compression;

namespace GameTests;

public sealed class TrafficResourcesTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void An_archive_is_unpacked_completely_or_not_at_all()
    {
        var (archive, target) = (Path.Combine(folder, "a.zip"), Path.Combine(folder, "traffic"));
        // Seen from the target, this path ends in the parent of the test's folder. The valid entry
        // comes first, so it must vanish as well.
        Pack("roads/one.txt", "../../stolen.txt");
        Assert.ThrowsAny<IOException>(() => TrafficResources.ExtractZipFile(archive, target));
        Assert.Equal([archive], Directory.EnumerateFileSystemEntries(folder));
        Assert.False(File.Exists(Path.Combine(folder, "../stolen.txt")));

        Pack("roads/one.txt", "two.txt");
        TrafficResources.ExtractZipFile(archive, target);
        Assert.Equal(2, Directory.EnumerateFiles(target, "*", SearchOption.AllDirectories).Count());

        void Pack(params string[] names)
        {
            // ZipArchiveMode.Create doesn't accept an existing file, and Pack runs twice.
            File.Delete(archive);
            using var zip = ZipFile.Open(archive, ZipArchiveMode.Create);
            foreach (var name in names)
                using (var entry = zip.CreateEntry(name).Open())
                    entry.WriteByte(1);
        }
    }
}
