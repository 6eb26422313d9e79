using System.Reflection;

namespace Fernhallow;

public static class AppDomainExtensions
{
    /// <summary>The first loaded assembly with this name. Null if there is none.</summary>
    public static Assembly? GetAssemblyByName(this AppDomain domain, string name) =>
        Array.Find(domain.GetAssemblies(), a => a.GetName().Name == name);
}
