using System.Net;
using Microsoft.AspNetCore.Http;
using Veyra.Protocol;

namespace Veyra.Server.Web;

static class HouseBudgets
{
    /// <summary>Spends from the budget of the address, or network, from which the request comes.</summary>
    internal static bool Spend(this Budgets<IPAddress> budgets, HttpContext context, double amount) =>
        context.Connection.RemoteIpAddress is not { } address || budgets.Spend(Visitor.HouseOf(address), amount);
}
