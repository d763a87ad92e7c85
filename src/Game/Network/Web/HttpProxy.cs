/*
 * Sends JSON to web services and fetches it, with one shared client whose certificate check falls
 * back on the known servers. The public methods only build a request; Send does the exchange and
 * sorts the outcomes. Status 200 gives the body, other successes and unreachable services give a
 * failed result, and refusals reach the caller as exceptions.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Net.Security;
using System.Text;
using Engine;
using Veyra.MLogRuntime;

namespace Veyra.NetModule;

/// Speaks with the web services. A refusal (404, 500, …) throws; a service that can't be reached gives a failed result.
public static class HttpProxy
{
    static readonly KnownServers _known = new(Path.Combine(DataFolder.Path, "known-servers"));

    static readonly HttpClient _client = new(new SocketsHttpHandler
    {
        SslOptions = new SslClientAuthenticationOptions
        {
            // A server of one's own has a certificate that nobody has signed.
            RemoteCertificateValidationCallback = (sender, certificate, _, errors) =>
                errors == SslPolicyErrors.None || _known.Trusts(((SslStream)sender).TargetHostName, certificate),
        },
    });

    /// <summary>
    /// Unlike the other two calls, this one sends the device id and the platform, as headers of the
    /// content.
    /// </summary>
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

    /// <summary>
    /// Built from bytes because StringContent would by default add a charset to the content type;
    /// here it is plain application/json.
    /// </summary>
    static ByteArrayContent Json(string text)
    {
        var content = new ByteArrayContent(Encoding.UTF8.GetBytes(text));
        content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
        return content;
    }

    static async Task<Result<string>> Send(string operation, HttpRequestMessage request)
    {
        try
        {
            using var response = await _client.SendAsync(request);
            // A refusal leaves here with its StatusCode set, so the filter below doesn't match: a
            // 404 goes through to the caller.
            response.EnsureSuccessStatusCode();
            if (response.StatusCode == HttpStatusCode.OK)
                return new Result<string>(await response.Content.ReadAsStringAsync());
            // Reached by successes other than 200. A 204, for example, passes the check above and
            // still gives a failed result.
            MLog.Error?.Log(LogModule.Net + "HttpProxy " + operation + ": " + response.StatusCode.ToString());
            return new Result<string>(new ErrorData { msg = "HttpStatus not OK" });
        }
        catch (Exception exception) when (exception is HttpRequestException { StatusCode: null } or TaskCanceledException)
        {
            // No status code means that no usable answer came, and the client's timeout shows as
            // TaskCanceledException. Both are logged and returned, not thrown.
            MLog.Exception(exception);
            return new Result<string>(new ErrorData { msg = "response error" });
        }
    }
}
