namespace Veyra.Base.Framework;

/// <summary>Selects values and actions by whether this build is the one submitted to the publishing authority.</summary>
public static class PublisherAuditHelper
{
    public static bool IsPublisherAuditVersion() => Define.isPublisherAuditVersion;

    public static T GetValueByAuditStatus<T>(T auditValue, T normalValue) => Define.isPublisherAuditVersion ? auditValue : normalValue;

    public static void ExecuteIfNotAuditVersion(Action? action)
    {
        if (!Define.isPublisherAuditVersion)
            action?.Invoke();
    }

    public static void ExecuteIfAuditVersion(Action? action)
    {
        if (Define.isPublisherAuditVersion)
            action?.Invoke();
    }

    public static string GetVersionDescription() => GetValueByAuditStatus("版署审核版本", "正式版本");
}
