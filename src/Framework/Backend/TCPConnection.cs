using System.Diagnostics;
using System.Net.Security;
using System.Net.Sockets;
using System.Text;
using Quenvar.Collections;

namespace Quenvar.Backend;

/// <summary>
/// One connection to a server, from its beginning to its end. A thread of its own connects, writes and reads; it sleeps while there is
/// nothing to do. Its last response is the reason why the connection ended, unless it was stopped.
/// </summary>
sealed class TCPConnection
{
    const int MaxSleepMS = 100;
    const int ConnectTimeoutMS = 10_000;

    /// <summary>For the server's first line, which a server sends at once.</summary>
    const int WelcomeTimeoutMS = 10_000;
    const int WriteTimeoutMS = 20_000;
    const int RingSize = 4;

    readonly Connection settings;
    readonly Func<string, EventListeners?> findListeners;
    readonly ConcurrentRingBuffer<OutgoingRequest> outgoing = new(RingSize);
    readonly ConcurrentRingBuffer<Response> incoming = new(RingSize);
    readonly AutoResetEvent wake = new(false);
    readonly CancellationTokenSource stop = new();
    volatile OutgoingRequest? awaited;

    public TCPConnection(Connection settings, Func<string, EventListeners?> findListeners)
    {
        this.settings = settings;
        this.findListeners = findListeners;
        new Thread(Work) { IsBackground = true, Name = settings.Type.ToString(), Priority = ThreadPriority.AboveNormal }.Start();
    }

    /// <summary>The player that the keep-alive names.</summary>
    public volatile string? UUID;

    /// <summary>Sends one request; the next may follow when this one is answered.</summary>
    public void Send(OutgoingRequest request)
    {
        awaited = request;
        outgoing.Enqueue(request);
        wake.Set();
    }

    public bool TryReceive(out Response response) => incoming.TryDequeue(out response);

    /// <summary>Returns at once; no further response is handed over.</summary>
    public void Stop()
    {
        stop.Cancel();
        wake.Set();
    }

    void Work()
    {
        var failure = ErrorCode.ConnectionTimeout;
        try
        {
            using var stream = Connect();
            failure = ErrorCode.TcpStreamError;
            Talk(stream);
            HandOver(new() { StatusCode = ErrorCode.DisconnectedFromServer });
        }
        catch (Exception exception)
        {
            if (exception is TimeoutException)
                failure = ErrorCode.ConnectionTimeout;
            HandOver(new() { StatusCode = failure, ExceptionMessage = exception.Message });
        }
    }

    Stream Connect()
    {
        using var deadline = CancellationTokenSource.CreateLinkedTokenSource(stop.Token);
        deadline.CancelAfter(ConnectTimeoutMS);
        var stream = HostConnector.Connect(settings.Host, settings.Port, deadline.Token).GetAwaiter().GetResult();
        try
        {
            stream.WriteTimeout = WriteTimeoutMS;
            return settings.SSL ? Encrypt(stream, deadline.Token) : stream;
        }
        catch
        {
            stream.Dispose();
            throw;
        }
    }

    /// <summary>Fails unless <see cref="ServerTrust"/> accepts the server's certificate.</summary>
    SslStream Encrypt(NetworkStream stream, CancellationToken deadline)
    {
        var encrypted = new SslStream(stream, leaveInnerStreamOpen: false, ServerTrust.ValidateServerCertificate);
        var options = new SslClientAuthenticationOptions
        {
            TargetHost = settings.Host, ClientCertificates = settings.SSLCertificate?.Certificates,
        };
        encrypted.AuthenticateAsClientAsync(options, deadline).GetAwaiter().GetResult();
        return encrypted;
    }

    /// <summary>Returns when the server has closed or this end was told to stop.</summary>
    void Talk(Stream stream)
    {
        MessageBuffer input = settings.IsBackendCoreMethod
            ? new TCPMessage.Buffer(ResponseParser.MaxReplyLength)
            : new LineBuffer(ResponseParser.MaxReplyLength);
        var silence = Stopwatch.StartNew();
        var isWelcomed = false;
        var reading = Read(stream, input);
        while (!stop.IsCancellationRequested)
        {
            if (outgoing.TryDequeue(out var request))
                Write(stream, request.Request);
            while (reading.IsCompleted)
            {
                var count = reading.GetAwaiter().GetResult();
                if (count == 0)
                    return;
                input.Add(count);
                while (input.TryTake(out var message))
                {
                    silence.Restart();
                    if (message.IsEmpty)
                        continue;
                    Take(isWelcomed ? ResponseParser.Parse(message, awaited, findListeners) : ResponseParser.ParseWelcome(message));
                    isWelcomed = true;
                }
                reading = Read(stream, input);
            }
            if (!isWelcomed && silence.ElapsedMilliseconds > WelcomeTimeoutMS)
                throw new TimeoutException("The server accepted the connection and sent nothing");
            if (isWelcomed && silence.Elapsed.TotalSeconds > settings.KeepAliveIntervalS)
            {
                silence.Restart();
                Write(stream, new KeepAliveRequest(UUID));
            }
            wake.WaitOne(MaxSleepMS);
        }
    }

    void Take(Response response)
    {
        // Each request gets one reply; a second one is an error.
        if (response is not ServerEvent)
            awaited = null;
        HandOver(response);
    }

    Task<int> Read(Stream stream, MessageBuffer input)
    {
        var reading = stream.ReadAsync(input.Free(), stop.Token).AsTask();
        // Reading the exception marks it as observed, in case nobody waits for this read any more.
        reading.ContinueWith(read => read.Exception == null | wake.Set(), TaskContinuationOptions.ExecuteSynchronously);
        return reading;
    }

    void Write(Stream stream, Request request) =>
        stream.Write(settings.IsBackendCoreMethod ? WriteFrame(request) : Encoding.UTF8.GetBytes(request.Serialize(settings) + "\r\n"));

    byte[] WriteFrame(Request request) => request switch
    {
        KeepAliveRequest => TCPMessage.Write(BackendCoreMessageType.KeepAlive, []),
        IBackendCoreRequest framed =>
            TCPMessage.Write(framed.MessageType, Encoding.UTF8.GetBytes(request.Serialize(settings)), settings.Compression),
        _ => throw new InvalidOperationException(
            $"Invalid request type ({request.GetType().Name}). "
            + "Request for backend core method must implement IBackendCoreRequest interface"),
    };

    /// <summary>Waits until there is room for the response, or the connection is stopped.</summary>
    void HandOver(Response response)
    {
        while (!stop.IsCancellationRequested)
            if (incoming.Count < incoming.Capacity)
            {
                incoming.Enqueue(response);
                return;
            }
            else
            {
                // Not by waiting for the wake event, which may signal a request.
                Thread.Sleep(1);
            }
    }
}
