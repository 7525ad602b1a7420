using BenchmarkDotNet.Running;
using Quenvar.Bench;

BenchmarkSwitcher.FromTypes([typeof(FrameBenchmark)]).Run(args);
