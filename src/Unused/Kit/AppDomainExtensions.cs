using System.Reflection;

namespace Fernhallow;

public static class AppDomainExtensions
{
    /// <summary>The first loaded module of that name.</summary>
    public static Assembly? GetAssemblyByName(this AppDomain domain, string name) =>
        Array.Find(domain.GetAssemblies(), a => a.GetName().Name == name);
}
