namespace Engine.Assets;

/// <summary>
/// Downloads from a web address, or from a second one if the first fails. The caller handles time-outs, so the <see cref="HttpClient"/>
/// must have none.
/// </summary>
public sealed class WebPackageHost(HttpClient client, string address, string? fallback = null) : IPackageHost
{
    public async Task<Stream> OpenAsync(string fileName, bool fresh, CancellationToken cancel)
    {
        var file = fresh ? $"{fileName}?{DateTimeOffset.UtcNow.ToUnixTimeMilliseconds()}" : fileName;
        try
        {
            return await client.GetStreamAsync($"{address}/{file}", cancel);
        }
        catch (HttpRequestException) when (fallback != null && fallback != address)
        {
            return await client.GetStreamAsync($"{fallback}/{file}", cancel);
        }
    }
}
