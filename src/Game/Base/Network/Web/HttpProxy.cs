using System.Net.Http.Headers;
using System.Net.Security;
using System.Net;
using System.Text;
using Veyra.Protocol;

namespace Veyra.Base.Network;

/// Speaks with the web services. A refusal (404, 500, …) throws; a service that can't be reached gives a failed result.
public static class HttpProxy
{
    static readonly TimeSpan longestAnswer = TimeSpan.FromSeconds(15);

    /// For all that goes over the web. It has no time limit of its own.
    public static HttpClient Client { get; } = new(new HttpClientHandler
    {
        // A server of one's own has a certificate that nobody has signed.
        ServerCertificateCustomValidationCallback = static (request, certificate, _, errors) =>
            errors == SslPolicyErrors.None || NetManager.KnownServers.Trusts(KnownServers.NameOf(request.RequestUri!), certificate),
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    public static Task<Result<string>> PostAsync(string url, string json)
    {
        var content = Json(json);
        content.Headers.Add("m-device-id", DeviceId.Value);
        content.Headers.Add("m-platform", "android");
        return Send(nameof(PostAsync), new HttpRequestMessage(HttpMethod.Post, url) { Content = content });
    }

    public static Task<Result<string>> UploadJsonFile(string url, string jsonContent) =>
        Send(nameof(UploadJsonFile), new HttpRequestMessage(HttpMethod.Post, url) { Content = Json(jsonContent) });

    public static Task<Result<string>> DownloadJsonFile(string url) =>
        Send(nameof(DownloadJsonFile), new HttpRequestMessage(HttpMethod.Get, url));

    static ByteArrayContent Json(string text)
    {
        var content = new ByteArrayContent(Encoding.UTF8.GetBytes(text));
        content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
        return content;
    }

    static async Task<Result<string>> Send(string operation, HttpRequestMessage request)
    {
        if (request.RequestUri is { Scheme: "http", IsLoopback: false } open)
            throw new InvalidOperationException(
                $"{open.Host} is another machine, and what goes there may hold secrets: write https instead of http.");
        using var limit = new CancellationTokenSource(longestAnswer, NetManager.Clock);
        try
        {
            using var response = await Client.SendAsync(request, limit.Token);
            response.EnsureSuccessStatusCode();
            if (response.StatusCode == HttpStatusCode.OK)
                return new Result<string>(await response.Content.ReadAsStringAsync(limit.Token));
            MLog.Error?.Log(LogModule.Net + "HttpProxy " + operation + ": " + response.StatusCode.ToString());
            return new Result<string>(new ErrorData { msg = "HttpStatus not OK" });
        }
        catch (Exception exception) when (exception is HttpRequestException { StatusCode: null } or OperationCanceledException)
        {
            MLog.Exception(exception);
            return new Result<string>(new ErrorData { msg = "response error" });
        }
    }
}
