using System.Net;
using Microsoft.AspNetCore.Http;
using Veyra.Protocol;

namespace Veyra.Server.Web;

static class HouseBudgets
{
    /// By where the request comes from.
    internal static bool Spend(this Budgets<IPAddress> budgets, HttpContext context, double amount) =>
        context.Connection.RemoteIpAddress is not { } address || budgets.Spend(Visitor.HouseOf(address), amount);
}
