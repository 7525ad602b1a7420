using System.Reflection;

namespace Quenvar.Lirra.Desktop;

/// <summary>All types of our own projects, for finding those with an attribute or base class.</summary>
static class OwnTypes
{
    public static IEnumerable<Type> All
    {
        get
        {
            var program = typeof(OwnTypes).Assembly;
            return program.GetReferencedAssemblies().Where(name => name.Name!.StartsWith("Lirra.", StringComparison.Ordinal))
                .Select(Assembly.Load).Prepend(program).SelectMany(assembly => assembly.GetTypes());
        }
    }
}
