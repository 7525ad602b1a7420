using System.Reflection;

namespace Quenvar.Lirra.Desktop;

/// <summary>Every class of our own projects: what is to be found by its mark needs no list.</summary>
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
