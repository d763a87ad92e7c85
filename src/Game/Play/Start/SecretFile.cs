using System.Security.Cryptography;
using System.Text;

namespace Veyra.Play.Start;

/// <summary>
/// A text in the player's folder that other users of the computer can't read. It is encrypted with a random key, which is in a file beside
/// it.
/// </summary>
sealed class SecretFile(string name)
{
    const int KeySize = 32, NonceSize = 12, TagSize = 16;

    string Path => System.IO.Path.Combine(DataFolder.Path, name);

    string KeyPath => Path + ".key";

    internal bool Exists => File.Exists(Path);

    /// <summary>Encrypts and saves the text. If the disk is full, the old text stays.</summary>
    internal void Write(string text)
    {
        var key = ReadKey();
        if (key.Length != KeySize)
            WriteOwn(KeyPath, key = RandomNumberGenerator.GetBytes(KeySize));
        var nonce = RandomNumberGenerator.GetBytes(NonceSize);
        var plain = Encoding.UTF8.GetBytes(text);
        var tag = new byte[TagSize];
        var secret = new byte[plain.Length];
        using (var cipher = new AesGcm(key, TagSize))
            cipher.Encrypt(nonce, plain, secret, tag);
        WriteOwn(Path, [.. nonce, .. tag, .. secret]);
    }

    /// <summary>
    /// Returns the text, or null if there is none. A damaged file is renamed, so that it isn't read again, and the exception contains the
    /// new name.
    /// </summary>
    internal string? Read()
    {
        if (!File.Exists(Path))
            return null;
        var bytes = File.ReadAllBytes(Path);
        try
        {
            var plain = new byte[bytes.Length - NonceSize - TagSize];
            using var cipher = new AesGcm(ReadKey(), TagSize);
            cipher.Decrypt(bytes.AsSpan(0, NonceSize), bytes.AsSpan(NonceSize + TagSize), bytes.AsSpan(NonceSize, TagSize), plain);
            return Encoding.UTF8.GetString(plain);
        }
        catch (Exception exception) when (exception is CryptographicException or ArgumentException or OverflowException)
        {
            throw new InvalidDataException(DamagedFile.KeepAside(Path), exception);
        }
    }

    internal void Delete()
    {
        File.Delete(Path);
        File.Delete(KeyPath);
    }

    byte[] ReadKey() => File.Exists(KeyPath) ? File.ReadAllBytes(KeyPath) : [];

    static void WriteOwn(string path, ReadOnlySpan<byte> bytes)
    {
        var half = path + ".new";
        File.Delete(half);
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        try
        {
            using (var stream = new FileStream(half, options))
                stream.Write(bytes);
            File.Move(half, path, overwrite: true);
        }
        finally
        {
            File.Delete(half);
        }
    }
}
